/** The invited columnists, with their introductions. */
export const columnists: Record<string, string> = {
  20005:
    '天津港清关二十年，经手南美、澳新牛羊肉三万余柜。每周聊一次港口库存、查验节奏和单证上容易踩的坑，欢迎同行留言交流。',
  20007: '为华南两百多家火锅、烤肉门店做采购，从终端的角度看部位和价格。',
  20009: '在草原上办了十五年屠宰分割厂，说说国产牛羊的出栏、成本和行情。',
}
