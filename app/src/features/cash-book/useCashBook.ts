import { useMemo, useState } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useLoaded, useRecords } from '@/core/records'
import { cashLedger, findOverdraw } from '@/data/cashbook'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'

/** The tills of the open books, and the ledger of the one that is shown. */
export function useCashBook(focused: string | null) {
  const { scope } = useCompanyScope()
  const all = useRecords(cashRegisters)
  const registers = useMemo(() => scope(all), [scope, all])
  const entries = useLoaded(cashBookEntries)
  // A link to an entry opens its till.
  const [chosen, setChosen] = useState(() => entries.find(({ id }) => id === focused)?.registerId)
  const register =
    registers.find(({ id }) => id === chosen) ??
    registers.find(({ status }) => status === 'active') ??
    registers[0]
  const ledger = useMemo(() => (register ? cashLedger(register, entries) : []), [register, entries])
  return {
    registers,
    register,
    entries,
    ledger,
    chooseRegister: setChosen,
    balance: ledger.at(-1)?.runningBalance ?? register?.openingBalance ?? 0,
    overdraw: findOverdraw(ledger),
  }
}
