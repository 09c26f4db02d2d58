/*
 * Shows a trip with its places, times, meals paid by others, nights and total. Nothing is kept
 * here: fields show the trip, while the rows and amounts of the table come from the breakdown.
 * Each edit sends a partial trip through change, and the caller passes in the new trip along with
 * the input and breakdown that belong to it. Edits of the destination or its rates first pass
 * through withStops, and the answer about nights through answerNights.
 */
import { dayNumber } from '@common/wallTime'
import { useLoaded } from '@/core/records'
import {
  answerNights,
  germanCardOf,
  isOneNight,
  type MealChoice,
  type SpesenBreakdown,
  type SpesenInput,
  type SpesenTrip,
  withStops,
} from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { type Translate, useTranslation } from '@/i18n'
import { Checkbox, Notice, Segmented, Select, TextField, TimeInput } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { formatWeekday } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { GermanRulesNotice } from '../GermanRulesNotice'
import { RatePlace } from './RatePlace'
import { TripPlaceField } from './TripPlaceField'
import { TripStops } from './TripStops'
import './TripForm.css'

/**
 * Sets the order of the columns, in the head and in each row alike.
 */
const meals = ['breakfast', 'lunch', 'dinner'] as const

/** What a day counts as. A trip that is over in one day neither arrives nor departs. */
function dayTypeName(t: Translate, { details }: SpesenBreakdown, dayType: string): string {
  const names: Readonly<Record<string, string>> = {
    full: t('accounting.travel.dayType.full', 'Full day'),
    arrival: t('accounting.travel.dayType.arrival', 'Arrival day'),
    departure: t('accounting.travel.dayType.departure', 'Departure day'),
    singleDay: t('accounting.travel.dayType.singleDay', 'Single day'),
    sub8h: t('accounting.travel.dayType.sub8h', 'Under 8 h'),
  }
  // A trip with one day in its breakdown shows 'Single day' in place of full, arrival or
  // departure, but a day under 8 hours keeps its own name. With two days, each shows the type it
  // has.
  const shown = details.length === 1 && dayType !== 'sub8h' ? 'singleDay' : dayType
  // A type without a name here is shown as its raw word, so the row is never left without one.
  return names[shown] ?? shown
}

interface TripFormProps {
  /**
   * Its end may be missing: the form then shows an empty end day and 18:00 as the end time.
   */
  trip: SpesenTrip
  /** What its breakdown was calculated from. */
  input: SpesenInput
  /**
   * Each entry of its details becomes a row. The checkboxes read their meals from there, not from
   * the overrides of the trip.
   */
  breakdown: SpesenBreakdown
  /**
   * Takes just the fields that change. A country or city chosen by hand also empties ratesOf,
   * whereas a place that was found sends its own rates.
   */
  change: (fields: Partial<SpesenTrip>) => void
}

/** Everything that a trip pays, day by day. */
export function TripForm({ trip, input, breakdown, change }: TripFormProps) {
  const { t, locale } = useTranslation()
  const formats = useDayFormats()
  // Needed for the choice of a booked bill, which appears when nights count as paid and at least
  // one bill fits the trip.
  const allExpenses = useLoaded(expenses)
  const money = (amount: number) => formatSum(amount, locale)
  // The date is text that begins with the year: '2024-03-05' gives 2024.
  const year = Number(trip.startDate.slice(0, 4))
  // The card can be that of another year than the trip's; a notice then names both years.
  const cardYear = germanCardOf(year).year
  // Days are compared as text, which works because year, month and day stand in that order. An
  // expense without a day counts as '' and drops out, as that sorts before the start. When the
  // trip has no end, the bill is compared with its own day, which always holds: for a start on
  // 2024-03-05, a bill of 2024-06-01 is still offered.
  const bills = allExpenses.filter(
    ({ deleted, kind, occurredAt = '' }) =>
      !deleted &&
      kind !== 'travel' &&
      occurredAt >= trip.startDate &&
      occurredAt <= (trip.endDate ?? occurredAt),
  )
  // Shared by the column heads and the labels of the checkboxes, which have no visible text of
  // their own.
  const names = {
    breakfast: t('accounting.travel.meals.breakfast', 'Breakfast'),
    lunch: t('accounting.travel.meals.lunch', 'Lunch'),
    dinner: t('accounting.travel.meals.dinner', 'Dinner'),
  }
  // Stores all three meals of the day, not just the one that was pressed, so what the breakdown
  // showed for the other two is fixed as well. With breakfast ticked, pressing lunch stores true,
  // true, false. The meals are copied by name because the day passed in also carries its date,
  // type and amount. Overrides of other days are spread in first, since change gets mealOverrides
  // as a whole.
  const setMeal = (date: string, chosen: MealChoice, meal: keyof MealChoice) =>
    change({
      mealOverrides: {
        ...trip.mealOverrides,
        [date]: {
          breakfast: chosen.breakfast,
          lunch: chosen.lunch,
          dinner: chosen.dinner,
          [meal]: !chosen[meal],
        },
      },
    })
  // Emptied fields fall back instead of clearing the trip: an empty start day is ignored, an empty
  // start time becomes 08:00, and an empty end day becomes the start day. The 18:00 shown for a
  // missing end time is not sent until somebody changes it. For the nights, a worked night comes
  // from the input and wins over lodgingMode in what is shown as chosen, though its segment is
  // offered just when the input spans one night. The cost and the bill appear for nights 'As paid'
  // alone, and choosing no bill sends null.
  return (
    <div className="trip-review">
      <GermanRulesNotice>
        {t(
          'timeTracking.trip.germanRules',
          'These are the rates of German tax law. Other ones may hold in the country of your business.',
        )}
      </GermanRulesNotice>
      {year !== cardYear && (
        <Notice>
          {t('timeTracking.trip.otherYear', 'There are no rates for {year} here, so those of {card} count.', {
            year: String(year),
            card: String(cardYear),
          })}
        </Notice>
      )}
      <div className="ends">
        <TextField
          label={t('timeTracking.trip.from', 'From')}
          value={trip.originLabel}
          onChange={(originLabel) => change({ originLabel })}
        />
        <TripPlaceField
          label={t('timeTracking.trip.to', 'To')}
          name={trip.destinationLabel}
          rates={trip}
          onChange={(destinationLabel) => change(withStops(trip, { destinationLabel }))}
          onFound={(rates) => change(withStops(trip, rates))}
        />
      </div>
      <RatePlace
        country={trip.country}
        city={trip.city}
        onChange={(place) => change(withStops(trip, { ...place, ratesOf: '' }))}
      />
      <TripStops trip={trip} change={change} />
      <div className="moments">
        <DayField
          label={t('timeTracking.trip.start', 'Start')}
          value={trip.startDate}
          onChange={(startDate) => startDate && change({ startDate })}
        />
        <TimeInput
          aria-label={t('timeTracking.trip.startTime', 'Start time')}
          value={trip.startTime}
          onChange={(startTime) => change({ startTime: startTime || '08:00' })}
        />
        <DayField
          label={t('timeTracking.trip.endDay', 'End')}
          value={trip.endDate ?? ''}
          onChange={(endDate) => change({ endDate: endDate || trip.startDate })}
        />
        <TimeInput
          aria-label={t('timeTracking.trip.endTime', 'End time')}
          value={trip.endTime ?? '18:00'}
          onChange={(endTime) => change({ endTime })}
        />
      </div>
      <table className="ui-table">
        <thead>
          <tr>
            <th scope="col">{t('timeTracking.trip.paidMeals', 'Paid by others')}</th>
            {meals.map((meal) => (
              <th key={meal} scope="col" className="meal">
                {names[meal]}
              </th>
            ))}
            <th scope="col" className="number">
              €
            </th>
          </tr>
        </thead>
        <tbody>
          {breakdown.details.map((day) => (
            <tr key={day.date}>
              <th scope="row">
                {formatWeekday(day.date, locale)}
                <small className="muted">{dayTypeName(t, breakdown, day.dayType)}</small>
              </th>
              {meals.map((meal) => (
                <td key={meal} className="meal">
                  <Checkbox
                    aria-label={`${names[meal]}, ${formats.date(dayNumber(day.date))}`}
                    checked={day[meal]}
                    onChange={() => setMeal(day.date, day, meal)}
                  />
                </td>
              ))}
              <td className="number">{money(day.dayAmount)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <div className="lodging">
        <span className="secondary" aria-hidden="true">
          {t('timeTracking.trip.lodging', 'Nights')}
        </span>
        <Segmented
          label={t('timeTracking.trip.lodging', 'Nights')}
          value={input.hasWorkedNight ? 'worked' : trip.lodgingMode}
          onChange={(answer) => change(answerNights(trip, answer, input.hasWorkedNight))}
          segments={[
            ...(isOneNight(input.startAt, input.endAt)
              ? [{ value: 'worked' as const, label: t('timeTracking.trip.workedNight', 'None, we worked') }]
              : []),
            { value: 'none', label: t('timeTracking.trip.noLodging', 'Paid by others') },
            { value: 'pauschale', label: t('timeTracking.trip.flatLodging', 'Flat rate') },
            { value: 'actual', label: t('timeTracking.trip.actualLodging', 'As paid') },
          ]}
        />
        {trip.lodgingMode === 'actual' && (
          <AmountField
            aria-label={t('timeTracking.trip.lodgingCost', 'Cost of all nights')}
            suffix="€"
            value={trip.lodgingActual}
            onChange={(lodgingActual) => change({ lodgingActual })}
          />
        )}
        {trip.lodgingMode === 'actual' && bills.length > 0 && (
          <Select
            label={t('timeTracking.trip.bill', 'Bill that is booked already')}
            value={trip.lodgingExpenseId ?? ''}
            onChange={(id) => change({ lodgingExpenseId: id || null })}
            options={[
              { value: '', label: t('timeTracking.trip.noBill', 'None') },
              ...bills.map(({ id, vendor, description }) => ({
                value: id,
                label: vendor || description || id,
              })),
            ]}
          />
        )}
        <span className="grow" />
        <b className="total">{money(breakdown.total)} €</b>
      </div>
    </div>
  )
}
