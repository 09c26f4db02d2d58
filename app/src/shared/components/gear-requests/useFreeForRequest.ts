import { useGearRequests } from '@/core/gear-requests'
import {
  findOtherOffers,
  type GearRequest,
  linesOf,
  rentalIdOf,
  shiftIsoDate,
  unitsOf,
} from '@/data/gear-requests'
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
  const { shoot_start, shoot_end, prep_days, return_days } = request
  const freeOf = useFreeGear({
    start: shiftIsoDate(shoot_start, -prep_days) ?? '',
    end: shiftIsoDate(shoot_end ?? shoot_start, return_days) ?? '',
    plannedFor: rentalIdOf(request),
  })
  // Sets and single things are asked for together: each needs what the others take.
  const asked = new Map<string, number>()
  for (const { gearId, quantity } of linesOf(request)) {
    if (gearId) asked.set(gearId, (asked.get(gearId) ?? 0) + unitsOf(quantity))
  }
  const lackOf = (gearId: string) => {
    const count = freeOf(gearId)
    const wanted = asked.get(gearId) ?? 0
    if (count === undefined) return undefined
    if (count < wanted) return { count }
    const { names, units } = findOtherOffers(request, incoming, gearId)
    return count - units < wanted ? { names } : undefined
  }
  return ({ gearId, parts }) => {
    const things = parts?.length ? parts : gearId ? [{ id: gearId, name: '' }] : []
    const lacks = things.flatMap(({ id, name }) => {
      const lack = lackOf(id)
      if (!lack) return []
      const text = lack.names
        ? t('gearRequest.offeredToo', 'Also offered for these days: {names}', {
            names: lack.names.join(', '),
          })
        : t('subrentals.form.free', '{count} free on these days', { count: lack.count })
      return name ? `${name}: ${text}` : text
    })
    return lacks.join(' · ') || undefined
  }
}
