import { type CashRegister, cashRegisters } from '@/data/records/cashRegisters'
import { nowIso } from '@/shared/utils/plain'
import { stampActive } from '../companies/scopeNow'
import { addRecord, updateRecord } from '../records'
import { entriesOf } from './entries'

type RegisterFields = Pick<CashRegister, 'name' | 'openingBalance' | 'openingBalanceDate'>

export const addCashRegister = (fields: RegisterFields): CashRegister =>
  addRecord(
    cashRegisters,
    stampActive({ ...fields, currency: 'EUR' as const, status: 'active' as const, createdAt: nowIso() }),
  )

/** What was in it at first stands once there is an entry: all balances begin with it. */
export function editCashRegister(
  id: string,
  { openingBalance, openingBalanceDate, ...fields }: Partial<RegisterFields & Pick<CashRegister, 'status'>>,
): void {
  const opening = {
    ...(openingBalance !== undefined && { openingBalance }),
    ...(openingBalanceDate !== undefined && { openingBalanceDate }),
  }
  updateRecord(cashRegisters, id, { ...fields, ...(!entriesOf(id).length && opening) })
}
