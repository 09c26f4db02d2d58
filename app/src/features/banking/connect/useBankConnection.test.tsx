/*
 * Checks what becomes of a bank's accounts when some of them cannot be read. connectTo puts
 * prepared answers in place of the relay, logs in and boils the outcome down to two entries. The
 * first table looks at which accounts were fetched or missed, the second at the status noted in
 * the account records.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addBankAccount, bankRelay } from '@/core/banking'
import { getRecord, loadRecords } from '@/core/records'
import { FintsError } from '@/data/banking/fints/fintsError'
import type { BankReply } from '@/data/banking/services/fintsRelay'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { useBankConnection } from './useBankConnection'

/**
 * A reply without any lines still counts as fetched, so its account appears among the statements.
 */
const came: BankReply = { state: 'lines', lines: [], credentialId: 'c' }
const refuse = (code: string) => new FintsError(code, 'This account is locked', 'test')

async function connectTo(answers: Record<string, BankReply | FintsError>) {
  vi.spyOn(bankRelay, 'fetchTransactions').mockImplementation(async (_, account) => {
    const answer = answers[account]
    if (!answer || answer instanceof Error) throw answer
    return answer
  })
  // Each key serves as both id and IBAN, so the outcome can be read by the same letters.
  const accounts = Object.keys(answers).map((accountId) => ({ accountId, iban: accountId }))
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(bankRelay, 'connect').mockResolvedValue({ state: 'ready', accounts, credentialId: 'c' } as never)
  const { result } = renderHook(() => useBankConnection([]))
  await act(async () => result.current.login('1', { login: 'ada', pin: '1' }))
  const { step, fault } = result.current
  const ibans = (list: readonly { iban: string | null }[]) => list.map(({ iban }) => iban).join(' ')
  // When done, these are the fetched and the missed IBANs, such as "A C" and "B"; otherwise the
  // step and the code of its fault.
  return step.state === 'done' ? [ibans(step.statements), ibans(step.missed)] : [step.state, fault?.code]
}

// A refusal concerns one account, so C is still asked after B. Silence concerns the whole bank, so
// C is missed without being asked, although an answer lies ready. With nothing fetched and nobody
// left to ask, the login returns with the fault.
it.each<[string, Record<string, BankReply | FintsError>, unknown[]]>([
  ['one is locked', { A: came, B: refuse('FINTS_BANK_REFUSED'), C: came }, ['A C', 'B']],
  ['the bank falls silent', { A: came, B: refuse('FINTS_BANK_SILENT'), C: came }, ['A', 'B C']],
  ['none can be read', { A: refuse('FINTS_BANK_REFUSED') }, ['login', 'FINTS_BANK_REFUSED']],
])('keeps the new lines of the other accounts when %s', async (_, answers, outcome) => {
  expect(await connectTo(answers)).toEqual(outcome)
})

// One ending fault marks the fetched accounts too: C came, D wants a reconnect, and both get
// requires_tan. In the last row nothing was fetched, and the status is still noted before the
// login returns. Each row has letters of its own, so no record shares an IBAN with another row.
it.each<[string, Record<string, BankReply | FintsError>, string]>([
  ['stands', { A: came, B: refuse('FINTS_BANK_REFUSED') }, 'active'],
  ['ends on the way', { C: came, D: refuse('FINTS_RECONNECT') }, 'requires_tan'],
  ['ends at once', { E: refuse('FINTS_RECONNECT'), F: came }, 'requires_tan'],
])('says of each account whether the bank wants to be asked anew: the connection %s', async (...each) => {
  const [, answers, fintsStatus] = each
  await loadRecords(bankTransactions)
  // The records have to exist before the login, because the status is noted by IBAN during it.
  const ids = Object.keys(answers).map((iban) => addBankAccount({ iban, displayName: iban }).id)
  await connectTo(answers)
  for (const id of ids) expect(getRecord(bankAccounts, id)).toMatchObject({ fintsStatus })
})
