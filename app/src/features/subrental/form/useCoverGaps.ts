import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { findLapses } from '@/data/insurance'
import { lapseLabel } from '@/data/insurance/statusLabel'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { isBack } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { SubrentalValues } from './subrentalValues'

const nothing: ReadonlyMap<string, string> = new Map()

/** Why own gear that goes out isn't well covered until its last day there, by the id of the item. */
export function useCoverGaps(
  { status, start_date, end_date }: SubrentalValues,
  units: ReadonlyMap<string, number>,
): ReadonlyMap<string, string> {
  const { t } = useTranslation()
  const register = useRecords(ownedGear)
  const sets = useRecords(gearSets)
  const devices = useDevicesById()
  const today = useToday()
  return useMemo(() => {
    if (isBack(status) || status === 'cancelled') return nothing
    const lapsesOn = (day: string) =>
      findLapses(units, { ownedGear: register, gearSets: sets, devices, today: day })
    const last = (end_date || start_date)?.slice(0, 10) ?? ''
    const known = lapsesOn(today)
    return new Map(
      [...(last > today ? lapsesOn(last) : known)].map(([id, reasons]) => [
        id,
        reasons
          .map((reason) =>
            reason === 'expired' && !known.get(id)?.includes(reason)
              ? t('subrentals.form.coverEnds', 'Policy ends before the last day')
              : lapseLabel(reason, t),
          )
          .join(' · '),
      ]),
    )
  }, [status, start_date, end_date, units, register, sets, devices, today, t])
}
