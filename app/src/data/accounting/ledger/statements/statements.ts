/*
 * Builds the balance sheet, the income statement and the trial balance from the account rows of
 * computeAccountBalances, and checks the first two against each other. Accounts of type 'aktiv'
 * and 'passiv' go into the balance sheet, 'ertrag' and 'aufwand' into the income statement, while
 * the trial balance takes every row. Raw balances are Soll less Haben, so the builders turn the
 * sign for passive groups and income lines. With the same entries and chart arrays they all read
 * the same cached rows, which they must therefore leave unchanged.
 */
import type { StatementPosition } from '@common/accounting/positions'
import { roundMoney } from '@common/money'
import type { JournalEntry } from '@/data/records/journalEntries'
import { type AccountBalance, type ChartEntry, computeAccountBalances } from './balances'

export interface StatementRow {
  number: string
  name: string
  /**
   * Signed as its group or line counts it: below 0 where the account takes something from the
   * total.
   */
  amount: number
}

export interface BilanzGroup {
  letter: string
  label: string
  side: 'aktiv' | 'passiv'
  amount: number
  rows: StatementRow[]
}

export interface Bilanz {
  aktiva: BilanzGroup[]
  passiva: BilanzGroup[]
  aktivaTotal: number
  passivaTotal: number
  jahresueberschuss: number
  balances: boolean
}

type GroupName = Pick<BilanzGroup, 'side' | 'letter' | 'label'>
const group = (side: GroupName['side'], letter: string, label: string): GroupName => ({ side, letter, label })

/**
 * Kept as one object because buildBilanz adds the result under this same key: its map compares
 * group names by identity, and an equal copy would open a second equity group.
 */
const equity = group('passiv', 'A', 'Eigenkapital')
/** § 266 HGB, in the short form of small corporations. */
const groups: Readonly<Record<string, GroupName>> = {
  'aktiv.anlage': group('aktiv', 'A', 'Anlagevermögen'),
  'aktiv.umlauf': group('aktiv', 'B', 'Umlaufvermögen'),
  'passiv.eigenkapital': equity,
  'passiv.rueckstellungen': group('passiv', 'B', 'Rückstellungen'),
  'passiv.verbindlichkeiten': group('passiv', 'C', 'Verbindlichkeiten'),
}
/**
 * Its label has to equal that of an entry in the groups table, through which buildBilanz finds the
 * shared object.
 */
const otherAssets = group('aktiv', 'B', 'Umlaufvermögen')
const otherLiabilities = group('passiv', 'C', 'Verbindlichkeiten')

const sum = <T>(list: readonly T[], amountOf: (entry: T) => number): number =>
  roundMoney(list.reduce((total, entry) => total + amountOf(entry), 0))

/**
 * Sums of decimals can differ in their last digits, so totals are compared with a tolerance
 * instead of exactly.
 */
const isSame = (one: number, other: number) => Math.abs(one - other) < 0.01
const isResult = ({ type }: AccountBalance) => type === 'ertrag' || type === 'aufwand'

export const resultName = 'Jahresüberschuss/-fehlbetrag'

export function buildBilanz(entries: readonly JournalEntry[], chart: readonly ChartEntry[] = []): Bilanz {
  const accounts = computeAccountBalances(entries, chart)
  // Income has a negative raw balance and costs a positive one: -1000 and 600 add up to -400,
  // which makes a profit of 400. A loss comes out below 0.
  const jahresueberschuss = roundMoney(0 - sum(accounts.filter(isResult), ({ rawBalance }) => rawBalance))
  const found = new Map<GroupName, BilanzGroup>()
  const add = (name: GroupName, row: StatementRow) => {
    const known = found.get(name) ?? { ...name, amount: 0, rows: [] }
    known.amount = roundMoney(known.amount + row.amount)
    known.rows.push(row)
    found.set(name, known)
  }
  for (const { type, position, number, name, rawBalance } of accounts) {
    // Income and costs enter through the result alone. Any other type, such as 'eb', is left out,
    // so a balance open there shows as a gap between the two sides.
    if (type !== 'aktiv' && type !== 'passiv') continue
    const usual = type === 'aktiv' ? otherAssets : otherLiabilities
    // An account with an unknown position falls back by its type. The search by label returns the
    // object from the table, so such accounts join the others of that group instead of forming a
    // second one with the same letter.
    const into = groups[position] ?? Object.values(groups).find(({ label }) => label === usual.label) ?? usual
    // The side of the group decides the sign, not the type of the account. An active account with
    // 200 that is placed in a passive group counts there as -200, which leaves the difference
    // between the sides as it was.
    const amount = into.side === 'aktiv' ? rawBalance : roundMoney(0 - rawBalance)
    if (amount) add(into, { number, name, amount })
  }
  // Added even when it is 0, so the equity group is always there. The row has no number because no
  // account stands behind it.
  add(equity, { number: '', name: resultName, amount: jahresueberschuss })
  const sideOf = (side: GroupName['side']) =>
    [...found.values()]
      .filter((one) => one.side === side)
      .sort((one, other) => (one.letter < other.letter ? -1 : 1))
  const aktiva = sideOf('aktiv')
  const passiva = sideOf('passiv')
  const aktivaTotal = sum(aktiva, ({ amount }) => amount)
  const passivaTotal = sum(passiva, ({ amount }) => amount)
  return {
    aktiva,
    passiva,
    aktivaTotal,
    passivaTotal,
    jahresueberschuss,
    balances: isSame(aktivaTotal, passivaTotal),
  }
}

export interface GuVLine {
  key: string
  order: number
  label: string
  kind: 'ertrag' | 'aufwand'
  amount: number
}

/** § 275 Abs. 2 HGB, in its order. */
const lines: readonly [key: string, label: string, kind: GuVLine['kind']][] = [
  ['guv.umsatzerloese', 'Umsatzerlöse', 'ertrag'],
  ['guv.sonstigeErtraege', 'Sonstige betriebliche Erträge', 'ertrag'],
  ['guv.materialaufwand', 'Materialaufwand', 'aufwand'],
  ['guv.personalaufwand', 'Personalaufwand', 'aufwand'],
  ['guv.abschreibungen', 'Abschreibungen', 'aufwand'],
  ['guv.sonstigeAufwendungen', 'Sonstige betriebliche Aufwendungen', 'aufwand'],
  ['guv.zinsertraege', 'Sonstige Zinsen und ähnliche Erträge', 'ertrag'],
  ['guv.zinsaufwendungen', 'Zinsen und ähnliche Aufwendungen', 'aufwand'],
  ['guv.steuern', 'Steuern', 'aufwand'],
]

/** Where an account can stand, as the statements call it. */
export const statementPositions: Readonly<Record<StatementPosition, string>> = {
  ...(Object.fromEntries([
    ...Object.entries(groups).map(([key, { letter, label, side }]) => [
      key,
      `${side === 'aktiv' ? 'Aktiva' : 'Passiva'} ${letter}. ${label}`,
    ]),
    ...lines.map(([key, label]) => [key, label]),
  ]) as Record<StatementPosition, string>),
  eb: 'Eröffnungsbilanz',
}

export interface GuV {
  /** Accounts of a line stand in `rows`, with the sign of the line. */
  lines: (GuVLine & { rows: StatementRow[] })[]
  ertraege: number
  aufwendungen: number
  jahresueberschuss: number
}

export function buildGuV(entries: readonly JournalEntry[], chart: readonly ChartEntry[] = []): GuV {
  // Lines are made anew on each call, since amounts and rows are gathered in them. The order is
  // set before empty lines are dropped and so may have gaps in the output.
  const all = lines.map(([key, label, kind], index) => ({
    key,
    order: index + 1,
    label,
    kind,
    amount: 0,
    rows: [] as StatementRow[],
  }))
  for (const { type, position, number, name, rawBalance } of computeAccountBalances(entries, chart)) {
    if (type !== 'ertrag' && type !== 'aufwand') continue
    const usual = type === 'ertrag' ? 'guv.sonstigeErtraege' : 'guv.sonstigeAufwendungen'
    const line = all.find(({ key }) => key === position) ?? all.find(({ key }) => key === usual)
    if (!line || !rawBalance) continue
    // An account that a company has moved to a line of the other kind takes something from it.
    const amount = line.kind === 'ertrag' ? roundMoney(0 - rawBalance) : rawBalance
    // Costs of 80 on an income line count as -80: income falls by 80 where costs would have risen
    // by 80, and the result stays the same.
    line.amount = roundMoney(line.amount + amount)
    line.rows.push({ number, name, amount })
  }
  // A line whose accounts cancel out, such as 50 and -50, goes together with its rows; the totals
  // lose nothing by it.
  const kept = all.filter(({ amount }) => amount !== 0)
  const of = (wanted: GuVLine['kind']) =>
    sum(
      kept.filter(({ kind }) => kind === wanted),
      ({ amount }) => amount,
    )
  const ertraege = of('ertrag')
  const aufwendungen = of('aufwand')
  return { lines: kept, ertraege, aufwendungen, jahresueberschuss: roundMoney(ertraege - aufwendungen) }
}

export interface SuSaRow {
  number: string
  name: string
  soll: number
  haben: number
  sollSaldo: number
  habenSaldo: number
}

export interface SuSa {
  rows: SuSaRow[]
  totals: Omit<SuSaRow, 'number' | 'name'>
  reconciles: boolean
}

export function buildSuSa(entries: readonly JournalEntry[], chart: readonly ChartEntry[] = []): SuSa {
  // The balance stands in one column and the other is 0: a raw balance of -30 gives 0 in Soll and
  // 30 in Haben.
  const rows = computeAccountBalances(entries, chart).map(
    ({ number, name, soll, haben, rawBalance }): SuSaRow => ({
      number,
      name,
      soll,
      haben,
      sollSaldo: Math.max(0, rawBalance),
      habenSaldo: Math.max(0, 0 - rawBalance),
    }),
  )
  const totals = {
    soll: sum(rows, ({ soll }) => soll),
    haben: sum(rows, ({ haben }) => haben),
    sollSaldo: sum(rows, ({ sollSaldo }) => sollSaldo),
    habenSaldo: sum(rows, ({ habenSaldo }) => habenSaldo),
  }
  const reconciles = isSame(totals.soll, totals.haben) && isSame(totals.sollSaldo, totals.habenSaldo)
  return { rows, totals, reconciles }
}

/** Whether the books can be trusted: Aktiva are Passiva, and both statements have the same result. */
export function glConsistency(journal: readonly JournalEntry[], chart: readonly ChartEntry[] = []) {
  const bilanz = buildBilanz(journal, chart)
  const isBalanced = bilanz.balances
  // The two results are reached by different ways: one sums raw balances by account type, the
  // other sums the rounded lines by their kind.
  const hasSameResult = isSame(buildGuV(journal, chart).jahresueberschuss, bilanz.jahresueberschuss)
  return {
    isBalanced,
    hasSameResult,
    isConsistent: isBalanced && hasSameResult,
    difference: roundMoney(bilanz.aktivaTotal - bilanz.passivaTotal),
  }
}
