import { toDatetimeLocalValue } from '@/shared/utils/dates'

/** A time as clocks at the place show it; times with a zone, of older versions, are moments. */
export const toLocalTime = (time = ''): string =>
  /(z|[+-]\d{2}:?\d{2})$/i.test(time) ? toDatetimeLocalValue(time) : time
