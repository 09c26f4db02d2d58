/*
 * Edits the head of a call sheet: its date or dates, title, language, makers and weather. It also
 * compares the sheet's days with the shoot schedule and warns about those on which nobody shoots.
 * Each change is a function from the current sheet to the next, so it builds on the newest state
 * and not on the one that was drawn. The first of several chosen days becomes the sheet's date.
 */
import {
  datesOf,
  makerOf,
  movedToDay,
  placeOfDay,
  weatherDayOf,
  weatherOf,
  withWeather,
} from '@/data/call-sheets'
import { listShootingDays } from '@/data/projects'
import { forecastText } from '@/data/weather'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice, Select, TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { DayForecastLine } from '@/shared/components/weather'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { type SectionProps, textsOf } from './sectionProps'
import './DaySection.css'

/** The head of a call sheet: which day it is, what kind of day, and who makes it. */
export function DaySection(props: SectionProps) {
  const { t, locale } = useTranslation()
  const { project, sheet, date, editSheet, liveData } = props
  // Yields the props of a text field for a given name, which are spread into the fields below.
  const header = textsOf(props, 'header')
  const dayInfo = textsOf(props, 'dayInfo')
  // Typing and the forecast button both end here. The button also hands over the date for which
  // its forecast was made. Both edits carry the same field name.
  const setWeather = (text: string, forecastOf?: string) =>
    editSheet((current) => withWeather(current, text, forecastOf), { field: 'header.weatherSnippet' })
  // Passed on when the sheet moves, so that numbered titles can be worded in the user's language.
  const titleOf = (number: number) => t('callSheet.numbered', 'Call Sheet {number}', { number })
  const planned = listShootingDays(project)
  const place = placeOfDay(project, date)
  // Serves the placeholders for producer and director. They are worked out with an empty header,
  // so they show who would stand there if nobody had written a name, even while one is written.
  const crew = sheet.snapshot?.crew ?? []
  // The days the sheet is for now, as opposed to those the schedule offers.
  const chosen = datesOf(sheet)
  // A shoot that moved leaves days behind: they stand there until somebody takes them off.
  const days = [...new Set([...planned, ...chosen])].sort()
  const weatherDay = weatherDayOf(sheet)
  // With 4 and 5 January chosen and weather for the 5th, the field says that it is for that day
  // only. On a sheet for one day, or when the weather's day isn't among the chosen ones, there is
  // nothing to tell.
  const isForOneDay = chosen.length > 1 && chosen.includes(weatherDay)
  // While nothing is planned no day is wrong.
  const unplanned = planned.length ? chosen.filter((day) => !planned.includes(day)) : []
  // When the date changes, the waiting day and the selected dates come after the spread because
  // they have to override what the move returns. In the selection just the old date is exchanged,
  // so the 4th moved to the 6th leaves the other days alone. The switch for several days starts
  // the selection with the sheet's date and drops it when turned off. It stays visible on a sheet
  // that has several days even if the schedule no longer does, or nobody could turn it off.
  return (
    <>
      <div className="sheet-fields">
        <DayField
          label={t('callSheet.day.date', 'Date')}
          value={date}
          onChange={(next) =>
            editSheet((current) => ({
              ...movedToDay(current, project, next, {
                titleOf,
                plannedCast: liveData.dayPlan.getRequiredCastForDate(project, next),
              }),
              waitingDay: undefined,
              selectedDates: current.selectedDates?.map((day) => (day === date ? next : day)),
            }))
          }
        />
        <TextField
          label={t('callSheet.day.title', 'Title')}
          value={sheet.title ?? ''}
          onChange={(title) => editSheet((current) => ({ ...current, title }), { field: 'title' })}
          autoComplete="off"
        />
        <TextField
          label={t('callSheet.day.kind', 'Kind of day')}
          placeholder={t('callSheet.day.kindExample', 'Day into night')}
          {...dayInfo('dayType')}
        />
        <Select
          label={t('callSheet.day.language', 'Language of the paper')}
          value={sheet.pdfLanguage ?? locale}
          onChange={(pdfLanguage) => editSheet((current) => ({ ...current, pdfLanguage }))}
          options={[
            { value: 'en', label: 'English' },
            { value: 'de', label: 'Deutsch' },
          ]}
        />
        <TextField
          label={t('callSheet.day.producer', 'Producer')}
          placeholder={makerOf({ ...sheet, header: {} }, crew, 'producedBy')}
          {...header('producedBy')}
        />
        <TextField
          label={t('callSheet.day.director', 'Director')}
          placeholder={makerOf({ ...sheet, header: {} }, crew, 'directedBy')}
          {...header('directedBy')}
        />
        <TextField
          className="wide"
          label={t('callSheet.day.weather', 'Weather')}
          placeholder={t('callSheet.day.weatherExample', '2 °C, rain from 17:00')}
          hint={
            isForOneDay &&
            t('callSheet.day.weatherOnly', 'For {day} only. Empty the field to write for all days.', {
              day: formatPeriodInWords(weatherDay, weatherDay, locale),
            })
          }
          value={weatherOf(sheet)}
          onChange={setWeather}
          autoComplete="off"
        />
        {place?.coordinates && (
          <div className="wide">
            <DayForecastLine place={place.coordinates} date={date} withSource>
              {(day) => (
                <Button data-edits size="sm" onClick={() => setWeather(forecastText(day, t), date)}>
                  {t('callSheet.day.useForecast', 'Use this forecast')}
                </Button>
              )}
            </DayForecastLine>
          </div>
        )}
      </div>
      {unplanned.length > 0 && (
        <Notice tone="warning">
          {chosen.length > 1
            ? t(
                'callSheet.day.unplannedOf',
                'Nobody shoots on {days}. Check the date, or the shoot schedule.',
                { days: unplanned.map((day) => formatPeriodInWords(day, day, locale)).join(', ') },
              )
            : t(
                'callSheet.day.unplanned',
                'Nobody shoots on this day. Check the date, or the shoot schedule.',
              )}
        </Notice>
      )}
      {(days.length > 1 || sheet.isMultiDay) && (
        <ToggleSwitch
          label={t('callSheet.day.several', 'Several days on this sheet')}
          checked={Boolean(sheet.isMultiDay)}
          onChange={() =>
            editSheet(({ selectedDates: _, ...current }) => ({
              ...current,
              isMultiDay: !current.isMultiDay,
              // Agenda and reminders read them too, so a sheet for one day names no others.
              ...(!current.isMultiDay && date && { selectedDates: [date] }),
            }))
          }
        />
      )}
      {sheet.isMultiDay && (
        <fieldset className="sheet-days">
          <legend className="sr-only">{t('callSheet.day.days', 'Days')}</legend>
          {days.map((day) => (
            <Checkbox
              key={day}
              checked={chosen.includes(day)}
              onChange={(isChosen) =>
                editSheet((current) => {
                  // The day is taken out first in either case, so ticking it can't list it twice.
                  const others = (current.selectedDates ?? []).filter((other) => other !== day)
                  // ISO dates sort as text in the order of the calendar. Ticking the 5th beside
                  // the 4th and 6th gives 4, 5, 6 and leaves the 4th as the sheet's date.
                  // Unticking the 4th then makes the 5th the date. Unticking the last day gives an
                  // empty list, and the sheet is returned as it was, so the box stays ticked.
                  const selectedDates = (isChosen ? [...others, day] : others).sort()
                  // A sheet is always for some day.
                  return selectedDates.length
                    ? { ...current, selectedDates, date: selectedDates[0] }
                    : current
                })
              }
            >
              {formatPeriodInWords(day, day, locale)}
            </Checkbox>
          ))}
        </fieldset>
      )}
    </>
  )
}
