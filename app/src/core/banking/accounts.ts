import { actingUid } from '@/data/auth'
import { createBankAccount, normalizeIban, updateBankAccount } from '@/data/banking'
import { type BankAccount, bankAccounts } from '@/data/records/bankAccounts'
import { generateId } from '@/shared/utils/generateId'
import { stableId } from '@/shared/utils/stableId'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { addRecord, getRecord, getRecords, updateRecord } from '../records'

export type BankAccountFields = Partial<Omit<BankAccount, 'id' | 'userId' | 'createdAt' | 'updatedAt'>>

/** Two devices that add an account offline make one. A second one with the same IBAN is meant as another. */
function idOfNew({ iban, companyId = '' }: BankAccountFields): string {
  const plain = normalizeIban(iban)
  if (!plain) return generateId()
  const id = stableId(`bank account ${actingUid()} ${companyId} ${plain}`)
  return getRecord(bankAccounts, id) ? generateId() : id
}

/** Another account that is in use and has this IBAN, of whichever company. Where several have it, one of the open books. */
export function findSameIban(iban: string | null | undefined, id?: string): BankAccount | undefined {
  const wanted = normalizeIban(iban)
  if (!wanted) return undefined
  const found = getRecords(bankAccounts).filter(
    (account) => account.id !== id && account.status === 'active' && normalizeIban(account.iban) === wanted,
  )
  return found.find(belongsToActive) ?? found[0]
}

export function addBankAccount(fields: BankAccountFields): BankAccount {
  const own = stampActive({ ...fields, iban: normalizeIban(fields.iban) || null })
  const { account } = createBankAccount({}, { ...own, userId: actingUid() }, { id: idOfNew(own) })
  return addRecord(bankAccounts, account)
}

export function editBankAccount(id: string, fields: BankAccountFields): void {
  const account = getRecord(bankAccounts, id)
  if (!account) return
  const iban = fields.iban === undefined ? account.iban : normalizeIban(fields.iban) || null
  const [edited] = updateBankAccount({ bankAccounts: [account] }, id, { ...fields, iban }).bankAccounts
  if (edited) updateRecord(bankAccounts, id, (): BankAccount => edited)
}
