import { roundMoney } from '@common/money'
import { formatCurrency } from '@/shared/utils/currency'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { isRecord } from '@/shared/utils/plain'
import { sanitizeCsvText } from '@/shared/utils/security/csvSanitizer'
import { type CarnetRow, serialsOf, unitsOf } from './carnetRows'

/** Answers the name of the device that a row stands for, where the row's own name is not enough. */
export type ResolveDeviceName = (row: CarnetRow) => string | null | undefined

export const displayName = (row: CarnetRow, resolveDeviceName?: ResolveDeviceName): string =>
  resolveDeviceName?.(row) || row.name || ''

export const serialDisplay = (row: CarnetRow): string => serialsOf(row).join(', ')

const weightKgOf = ({ weight_kg, weight_g }: CarnetRow): number | null => {
  if (weight_kg !== undefined && weight_kg !== null) return Number(weight_kg)
  return weight_g ? Number(weight_g) / 1000 : null
}

const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals))

/** What stands about one item in its own file. The words are the customs office's, in every language. */
export function buildCarnetItemSheet(
  row: CarnetRow,
  name: string,
  formatMoney: (amount: number) => string = (amount) => formatCurrency(amount),
): string {
  const units = unitsOf(row)
  const { replacement_value: value } = row
  const money = (amount: number) => (value === undefined || value === null ? 'N/A' : formatMoney(amount))
  const weight = weightKgOf(row)
  return [
    `Name: ${name || 'Unknown'}`,
    `Serial Number: ${serialDisplay(row) || 'N/A'}`,
    `Per Unit Value: ${money(Number(value))}`,
    `Total Value: ${money(Number(value) * units)}`,
    `Description: ${row.label || row.name || ''}`,
    `Country of Origin: ${row.country_of_origin || 'N/A'}`,
    `HS Tariff Code: ${row.hs_tariff_code || 'N/A'}`,
    `Per Unit Weight: ${weight === null ? 'N/A' : `${weight} kg`}`,
    `Total Weight: ${weight === null ? 'N/A' : `${rounded(weight * units, 2)} kg`}`,
    `Quantity: ${units}`,
  ].join('\n')
}

const header =
  'ZAHLENFOLGE;STUCKZAHL;Handelsübliche Bezeichnung der Waren;GEWICHT;GEWICHTSEINHEIT;WERT;URSPRUNGSLAND;HS-CODE;;'

const csvText = (value: unknown) => sanitizeCsvText(String(value ?? '').trim()).replaceAll(';', ',')

/** German forms part decimals by a comma. */
const csvNumber = (value: number) => String(value).replace('.', ',')

/** The general list of the goods, as the chambers' portal reads it. */
export function buildEAtaCsv({
  items,
  resolveDeviceName,
}: {
  items: readonly CarnetRow[]
  resolveDeviceName?: ResolveDeviceName
}): string {
  const lines = items.filter(isRecord).map((entry, index) => {
    const row = entry as unknown as CarnetRow
    const units = unitsOf(row)
    const serials = serialDisplay(row)
    const remark = serials ? ` SN:${serials}` : row.photo_url ? ' (Foto anbei)' : ''
    const weight = (weightKgOf(row) ?? 0) * units
    const isLight = weight > 0 && weight < 1
    return [
      index + 1,
      csvNumber(units),
      csvText(displayName(row, resolveDeviceName) + remark),
      csvNumber(isLight ? rounded(weight * 1000, 1) : rounded(weight, 3)),
      isLight ? 'g' : 'kg',
      csvNumber(roundMoney(Number(row.replacement_value ?? 0) * units)),
      csvText(row.country_of_origin),
      csvText(row.hs_tariff_code),
    ].join(';')
  })
  return [header, ...lines.map((line) => `${line};;`)].join('\n')
}

/** Long names would not survive unpacking everywhere. */
const fileNamePart = (text: string) => toSafeFileName([...text].slice(0, 50).join(''), 'item')

/** A file name that begins with the item's number in the list and beside the photo. */
export function itemFileName(position: number, name: string, serials: string): string {
  const parts = [String(position).padStart(3, '0'), fileNamePart(name)]
  if (serials) parts.push(fileNamePart(serials))
  return parts.join('_')
}
