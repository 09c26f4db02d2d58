/** A part of an amount that the recognition may have torn apart: "1 234,56", "86, 40". */
const gap = ' ?'
const grouped = `\\d{1,3}(?:${gap}[., ']${gap}\\d{3})+`
export const amountPattern = `-?(?:(?:${grouped}|\\d+)${gap}[.,]${gap}\\d{2}(?!\\d)|\\d[\\d.,]*)`

/** How receipts call the tax. */
export const taxNames = 'mwst|mehrwertsteuer|ust|umsatzsteuer|vat|tax|iva'

/** Reads "1.234,56" and "1,234.56" alike. A lone separator before three digits parts thousands. */
export function parseLocaleAmount(text: string): number | undefined {
  const signs = text.replace(/[^\d.,-]/g, '')
  const comma = signs.lastIndexOf(',')
  const point = signs.lastIndexOf('.')
  const last = Math.max(comma, point)
  const isDecimal = comma >= 0 && point >= 0 ? true : last >= 0 && signs.length - last <= 3
  const [decimal, other] = comma > point ? [',', '.'] : ['.', ',']
  const number = isDecimal ? signs.replaceAll(other, '').replace(decimal, '.') : signs.replace(/[.,]/g, '')
  return /\d/.test(number) && Number.isFinite(Number(number)) ? Number(number) : undefined
}
