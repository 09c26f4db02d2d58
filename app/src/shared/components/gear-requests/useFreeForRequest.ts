import { type GearRequest, rentalIdOf, shiftIsoDate } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { useFreeGear } from '@/shared/hooks/device/useFreeGear'
import type { RequestLine } from './requestLines'

/** Says how much of the owner's gear is left on the days of a request, where that is less than somebody asks for. */
export function useFreeForRequest(request: GearRequest): (line: RequestLine) => string | undefined {
  const { t } = useTranslation()
  const { shoot_start, shoot_end, prep_days, return_days } = request
  const freeOf = useFreeGear({
    start: shiftIsoDate(shoot_start, -prep_days) ?? '',
    end: shiftIsoDate(shoot_end ?? shoot_start, return_days) ?? '',
    plannedFor: rentalIdOf(request),
  })
  return ({ gearId, quantity }) => {
    const count = freeOf(gearId)
    return count !== undefined && count < quantity
      ? t('subrentals.form.free', '{count} free on these days', { count })
      : undefined
  }
}
