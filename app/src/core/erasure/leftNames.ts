import { findContact } from '@/core/contacts'
import { getLoaded, inOneStep, loadRecords, loadWholeState, patchRecords } from '@/core/records'
import { type AllPapers, isErased, type NamedPaper, type Person, papersOf } from '@/data/erasure'
import { bankTransactions } from '@/data/records/bankTransactions'
import { dropOldFiles, forgetOldPapers } from './forgetOldPapers'

/** Whoever has left the address book: papers still name their contact. */
const gone: Person = {
  name: '',
  isContact: (id) => typeof id === 'string' && id !== '' && !findContact(id),
  isSaidBy: () => false,
}

/**
 * Papers of people who are in no contact any more, and for which the law no longer asks. Who was erased years ago is still
 * named there.
 */
export async function findLeftNames(): Promise<readonly NamedPaper[]> {
  const state = (await loadWholeState())()
  return papersOf(gone, state as AllPapers).filter(({ state: stage }) => stage === 'free')
}

/** Replaces name and address there. Nobody can take it back. */
export async function forgetLeftNames(papers: readonly NamedPaper[]): Promise<void> {
  await dropOldFiles(papers)
  inOneStep(() => forgetOldPapers(papers), { isAutomatic: true })
}

/** Older versions took a person out of their payments, but not out of what the bank had written there, with name and IBAN. */
export async function forgetBankTexts(): Promise<void> {
  await loadRecords(bankTransactions)
  const named = getLoaded(bankTransactions).filter(
    ({ counterparty, sourceText }) => sourceText && isErased({ name: counterparty ?? '' }),
  )
  patchRecords(bankTransactions, new Map(named.map(({ id }) => [id, { sourceText: undefined }])), {
    isAutomatic: true,
    keepEditTime: true,
  })
}
