import { useGearRequests } from '@/core/gear-requests'
import { daysAwayOf, findLacks, type GearRequest, rentalIdOf } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { useFreeGear } from '@/shared/hooks/device/useFreeGear'
import type { RequestLine } from './requestLines'

/**
 * Says how much of the owner's gear is left on the days of a request, where that is less than somebody asks for, and who
 * else may still accept a quote for it.
 */
export function useFreeForRequest(request: GearRequest): (line: RequestLine) => string | undefined {
  const { t } = useTranslation()
  const { incoming } = useGearRequests()
  const freeOf = useFreeGear({ ...daysAwayOf(request), plannedFor: rentalIdOf(request) })
  const lackOf = findLacks(request, incoming, freeOf)
  return ({ gearId, parts }) => {
    const things = parts?.length ? parts : gearId ? [{ id: gearId, name: '' }] : []
    const lacks = things.flatMap(({ id, name }) => {
      const lack = lackOf(id)
      if (!lack) return []
      const text = lack.names
        ? t('gearRequest.offeredToo', 'Also offered for these days: {names}', {
            names: lack.names.join(', '),
          })
        : t('subrentals.form.free', '{wanted} wanted, {count} free on these days', {
            wanted: lack.wanted,
            count: lack.count,
          })
      return name ? `${name}: ${text}` : text
    })
    return lacks.join(' · ') || undefined
  }
}
