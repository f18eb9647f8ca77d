#pragma once

#include <bit>

namespace KV
{
/// Writes the records of the battle protocol, which mix both byte orders.
class WireWriter
{
public:
    template<class Number>
    requires std::is_arithmetic_v<Number>
    void Put(Number number, std::endian order)
    {
        auto bytes = std::bit_cast<std::array<uint8_t, sizeof(Number)>>(number);
        if (order != std::endian::native)
            std::ranges::reverse(bytes);
        m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
    }
    void PutByte(uint8_t byte) { m_bytes.push_back(byte); }
    void PutRaw(std::string_view bytes) { m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end()); }
    /// The byte count as a little-endian int, then the UTF-8 bytes.
    void PutText(std::string_view text)
    {
        Put(int32_t(text.size()), std::endian::little);
        PutRaw(text);
    }

    std::vector<uint8_t> Take() { return std::move(m_bytes); }

private:
    std::vector<uint8_t> m_bytes;
};

/// Reads what WireWriter wrote. Missing bytes and numbers that are not finite make it bad; it then returns zeros.
class WireReader
{
public:
    explicit WireReader(std::span<const uint8_t> bytes) : m_rest(bytes) {}

    template<class Number>
    requires std::is_arithmetic_v<Number> Number Take(std::endian order)
    {
        std::array<uint8_t, sizeof(Number)> bytes{};
        std::ranges::copy(TakeRaw(bytes.size()), bytes.begin());
        if (order != std::endian::native)
            std::ranges::reverse(bytes);
        auto number = std::bit_cast<Number>(bytes);
        if constexpr (std::is_floating_point_v<Number>)
            m_isBad |= !std::isfinite(number);
        return m_isBad ? Number() : number;
    }
    uint8_t TakeByte() { return Take<uint8_t>(std::endian::native); }
    std::string TakeText() { return std::string(TakeRaw(Take<uint32_t>(std::endian::little))); }
    std::string_view TakeRest() { return TakeRaw(m_rest.size()); }

    void Refuse() { m_isBad = true; }
    bool IsBad() const { return m_isBad; }

private:
    std::string_view TakeRaw(size_t size)
    {
        m_isBad |= size > m_rest.size();
        if (m_isBad)
            return {};
        std::string_view bytes(reinterpret_cast<const char*>(m_rest.data()), size);
        m_rest = m_rest.subspan(size);
        return bytes;
    }

    std::span<const uint8_t> m_rest;
    bool m_isBad = false;
};
}
