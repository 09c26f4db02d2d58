import { bankLineText, searchBankTransactions } from '@/data/banking'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { type ListSearch, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'

/** How many lines are searched for similar words where none has the typed ones. */
const mostWeighed = 5000
const mostAlike = 50

const findAlike = (lines: readonly BankTransaction[], query: string) =>
  searchBankTransactions(
    lines.slice(0, mostWeighed).map((line) => ({
      id: line.id,
      bookingDate: line.bookingDate,
      line,
      ...(line.counterparty && { counterparty: line.counterparty }),
      ...(line.purposeText && { purpose: line.purposeText }),
      ...(line.counterpartyIban && { iban: line.counterpartyIban }),
    })),
    tokenizeSearchQuery(query),
    mostAlike,
  ).map(({ line }) => line)

/** Payments with the typed words, else those with similar ones. */
export const searchLines: ListSearch<BankTransaction> = Object.assign(
  (lines: readonly BankTransaction[], query: string) => {
    const words = normalizeSearchText(query).split(' ')
    const found = lines.filter((line) => words.every((word) => bankLineText(line).includes(word)))
    return found.length ? found : findAlike(lines, query)
  },
  { prepare: (lines: readonly BankTransaction[]) => lines.forEach(bankLineText) },
)
