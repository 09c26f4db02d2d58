import { roundMoney } from '@common/money'
import { coverOf, isCovered } from './cover'
import type { InsuranceRow } from './insuranceRows'
import { type Devices, getReplacementValue, hasEstimatedValue } from './replacementValue'

export interface FleetValuation {
  totalReplacement: number
  totalInsured: number
  coveragePercent: number
  uninsuredCount: number
  totalItems: number
  insuredCount: number
  expiringSoonCount: number
}

export const isRowEstimated = (row: InsuranceRow, devices?: Devices): boolean =>
  row.kind === 'item' && hasEstimatedValue(row.item, devices)

const isValue = (value: number | null): value is number => value !== null && value > 0

/** What all that a row stands for costs to buy again; 0 where nobody knows. A set has a value of its own. */
export function valueOfRow(row: InsuranceRow, devices?: Devices): number {
  if (row.kind === 'set') return roundMoney([row.replacementValue, row.purchasePrice].find(isValue) ?? 0)
  return roundMoney((getReplacementValue(row.item, devices) ?? 0) * row.units)
}

export const percentOf = (part: number, whole: number): number =>
  whole > 0 ? roundMoney((part / whole) * 100) : 0

/** What is covered counts with its whole value. */
export function getFleetValuationFromRows(
  rows: readonly InsuranceRow[],
  today: string,
  devices?: Devices,
): FleetValuation {
  const judged = rows.map((row) => ({
    value: valueOfRow(row, devices),
    status: coverOf(row.policies, today).status,
  }))
  const insured = judged.filter(({ status }) => isCovered(status))
  const sum = (list: typeof judged) => roundMoney(list.reduce((total, { value }) => total + value, 0))
  const totalReplacement = sum(judged)
  const totalInsured = sum(insured)
  return {
    totalReplacement,
    totalInsured,
    coveragePercent: percentOf(totalInsured, totalReplacement),
    uninsuredCount: judged.length - insured.length,
    totalItems: judged.length,
    insuredCount: insured.length,
    expiringSoonCount: insured.filter(({ status }) => status === 'expiring').length,
  }
}

interface ValuedLine {
  /** The value of all units; null where nobody knows it. */
  value: number | null
  isEstimated?: boolean
}

/** How much of a sum is estimated by the catalogue. */
export const sumEstimated = (lines: readonly ValuedLine[]): number =>
  roundMoney(lines.reduce((sum, { value, isEstimated }) => sum + (isEstimated ? (value ?? 0) : 0), 0))
