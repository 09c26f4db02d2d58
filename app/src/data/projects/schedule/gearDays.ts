import { daysOf } from '@common/calendar/schedule'
import { dayNumber } from '@common/wallTime'
import type { Category } from '@/types'

type Booked = Pick<Category, 'dateMode' | 'startDate' | 'endDate' | 'specificDates'>

/** Ten years: a series keeps gear for longer than anybody shoots in a row. More would come from a wrong year. */
const longestBooking = 3660

/**
 * The days on which gear is there that comes for some days only, counted since 1970: the one answer for lists, call
 * sheets, calendars, insurance and prices. While nobody has set its days, there are none.
 */
export const bookedDays = ({ dateMode, startDate, endDate, specificDates = [] }: Booked): number[] =>
  dateMode === 'specific'
    ? [...new Set(specificDates.map((day) => dayNumber(day.slice(0, 10))))].filter(
        (day) => !Number.isNaN(day),
      )
    : daysOf({ start: startDate, end: endDate }, undefined, longestBooking)

export const isGearThere = (booked: Booked, day: string): boolean =>
  bookedDays(booked).includes(dayNumber(day))
