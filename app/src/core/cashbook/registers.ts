import { actingUid } from '@/data/auth'
import { type CashRegister, cashRegisters } from '@/data/records/cashRegisters'
import { nowIso } from '@/shared/utils/plain'
import { stampActive } from '../companies/scopeNow'
import { addRecord, freeId, updateRecord } from '../records'
import { entriesOf } from './entries'

type RegisterFields = Pick<CashRegister, 'name' | 'openingBalance' | 'openingBalanceDate'>

/** Who adds the same till on two devices, without a network, has one, with the entries of both. */
export function addCashRegister(fields: RegisterFields): CashRegister {
  const till: Omit<CashRegister, 'id'> = stampActive({
    ...fields,
    currency: 'EUR' as const,
    status: 'active' as const,
    createdAt: nowIso(),
  })
  const name = fields.name.trim().toLowerCase()
  return addRecord(cashRegisters, {
    ...till,
    id: freeId(cashRegisters, `till ${actingUid()} ${till.companyId ?? ''} ${name}`),
  })
}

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
