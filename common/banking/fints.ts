import { dayMs, twoDigits } from '../wallTime'

/** What banks say to a request, by the codes of their protocol. */
export interface BankAnswer {
  code: number | string
  text?: string
}

export interface BankRefusal {
  code: string
  message: string
}

const refusedPins = [9910, 9930, 9931, 9942]
const refusedProducts = [9078, 9952]

/** What a refusal means for the person; null where only the bank's own words say it. */
export function classifyBankAnswers(answers: unknown): BankRefusal | null {
  if (!Array.isArray(answers)) return null
  const errors = (answers as BankAnswer[]).filter(({ code }) => Number(code) >= 9000 && Number(code) <= 9999)
  if (!errors.length) return null
  const codes = errors.map(({ code }) => Number(code))
  const text = errors
    .map((answer) => `${answer.code} ${answer.text}`)
    .join(' ')
    .toLowerCase()
  if (
    codes.some((code) => refusedProducts.includes(code)) ||
    /nicht registriert|kundenprodukt wird nicht unterst/.test(text)
  ) {
    return {
      code: 'FINTS_PRODUCT_NOT_REGISTERED',
      message:
        "This bank does not accept this app's FinTS product registration, so it refused the connection before your credentials were checked. That cannot be changed from the app — import this bank via CSV, Excel or camt.053.",
    }
  }
  if (codes.some((code) => refusedPins.includes(code)) || /\bpin\b|gesperrt/.test(text)) {
    return {
      code: 'FINTS_PIN_INVALID',
      message: 'The online-banking PIN was rejected. Check it and reconnect.',
    }
  }
  return null
}

interface LibraryAccount {
  accountNumber?: string
  iban?: string
  holder1?: string
  holder2?: string
  accountType?: string
  product?: string
  currency?: string
}

export interface FintsAccount {
  iban: string
  accountId: string
  fintsAccountId: string
  accountNumber: string
  type: string
  name: string
  currency: string
  holder: string
}

export function mapFintsAccount(account: LibraryAccount): FintsAccount {
  const accountNumber = String(account.accountNumber ?? '')
  const iban = String(account.iban ?? '')
  const id = accountNumber || iban
  const holder = account.holder1 || account.holder2 || ''
  return {
    accountNumber,
    iban,
    accountId: id,
    fintsAccountId: id,
    holder,
    type: account.accountType || 'CheckingAccount',
    name: account.product || holder || iban || accountNumber || 'Account',
    currency: account.currency || 'EUR',
  }
}

interface LibraryLine {
  entryDate?: Date
  valueDate?: Date
  amount?: number
  remoteName?: string
  remoteAccountNumber?: string
  purpose?: string
  bankReference?: string
  e2eReference?: string
  customerReference?: string
}

export interface FintsLine {
  bookingDate: string
  valueDate: string
  amount: number
  name: string
  iban: string
  purpose: string
  id: string
}

/** Statements of one form have midnight of this machine, those of the other midnight in Greenwich. */
function dayOf(date: Date | undefined): string {
  if (!date || Number.isNaN(date.getTime())) return ''
  return date.getTime() % dayMs === 0
    ? date.toISOString().slice(0, 10)
    : `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** MT940 gives the day of booking without its year, and the library takes one too early where the month has changed since. */
function bookedOn({ entryDate, valueDate }: LibraryLine): Date | undefined {
  if (!entryDate || !valueDate || valueDate.getTime() - entryDate.getTime() < 183 * dayMs) return entryDate
  return new Date(entryDate.getFullYear() + 1, entryDate.getMonth(), entryDate.getDate())
}

export function mapFintsTransaction(line: LibraryLine): FintsLine {
  const valueDate = dayOf(line.valueDate)
  return {
    bookingDate: dayOf(bookedOn(line)) || valueDate,
    valueDate,
    amount: Number(line.amount),
    name: line.remoteName ?? '',
    iban: line.remoteAccountNumber ?? '',
    purpose: line.purpose ?? '',
    id: line.bankReference || line.e2eReference || line.customerReference || '',
  }
}

/** What an account held before the first of its lines. */
export interface FintsOpening {
  opening: number
  /** "YYYY-MM-DD" */
  from: string
  currency: string
}

interface LibraryBalance {
  date: Date
  currency: string
  value: number
}

interface LibraryStatement {
  openingBalance?: LibraryBalance
  closingBalance?: LibraryBalance
  transactions: readonly LibraryLine[]
}

/** Where a bank names the closing balance alone, the library makes up an opening one of 0 for the same date. */
const isMadeUp = ({ openingBalance, closingBalance }: LibraryStatement): boolean =>
  openingBalance?.value === 0 &&
  openingBalance !== closingBalance &&
  openingBalance.date === closingBalance?.date

/** The opening balance of the earliest statement: banks may send one for each day. */
export function mapFintsOpening(statements: readonly LibraryStatement[]): FintsOpening | undefined {
  const known = statements.flatMap((statement) => {
    const { openingBalance, transactions } = statement
    if (!openingBalance || !Number.isFinite(openingBalance.value) || isMadeUp(statement)) return []
    // The balance may be dated to the day of the statement before.
    const days = transactions.map((line) => mapFintsTransaction(line).bookingDate).filter(Boolean)
    const from = days.sort()[0] ?? dayOf(openingBalance.date)
    return from ? [{ opening: openingBalance.value, from, currency: openingBalance.currency }] : []
  })
  return known.sort((one, other) => (one.from < other.from ? -1 : 1))[0]
}

/** What a step of the way to a bank ends with. */
export type BankStep =
  | { state: 'method'; methods: { id: number; name: string }[] }
  | { state: 'medium'; media: string[] }
  /** `isDecoupled`: the person confirms in the app of their bank, and types nothing. */
  | { state: 'tan'; challenge: string; picture?: string; isDecoupled: boolean }
  | { state: 'ready'; accounts: FintsAccount[] }
  | { state: 'lines'; lines: (FintsLine & { currency: string })[]; opening?: FintsOpening | undefined }
