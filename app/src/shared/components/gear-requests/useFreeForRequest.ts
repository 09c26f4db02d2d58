import { useGearRequests } from '@/core/gear-requests'
import { findOtherOffers, type GearRequest, rentalIdOf, shiftIsoDate } from '@/data/gear-requests'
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
  return ({ gearId, quantity }) => {
    const count = freeOf(gearId)
    if (count === undefined) return undefined
    if (count < quantity) return t('subrentals.form.free', '{count} free on these days', { count })
    const { names, units } = findOtherOffers(request, incoming, gearId)
    return count - units < quantity
      ? t('gearRequest.offeredToo', 'Also offered for these days: {names}', { names: names.join(', ') })
      : undefined
  }
}
