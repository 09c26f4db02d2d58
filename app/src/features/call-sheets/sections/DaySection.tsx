import { placeOfDay } from '@/data/call-sheets'
import { listShootingDays } from '@/data/projects'
import { forecastText } from '@/data/weather'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice, Select, TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { DayForecastLine } from '@/shared/components/weather'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { type SectionProps, textsOf } from './sectionProps'
import './DaySection.css'

/** Which day it is, what kind of day, and who makes it. */
export function DaySection(props: SectionProps) {
  const { t, locale } = useTranslation()
  const { project, sheet, date, editSheet } = props
  const header = textsOf(props, 'header')
  const dayInfo = textsOf(props, 'dayInfo')
  const days = listShootingDays(project)
  const place = placeOfDay(project, date)
  const isUnplanned = Boolean(date) && !days.includes(date)
  const chosen = new Set(sheet.selectedDates)
  return (
    <>
      <div className="sheet-fields">
        <DayField
          label={t('callSheet.day.date', 'Date')}
          value={date}
          onChange={(next) =>
            editSheet((current) => ({
              ...current,
              date: next,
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
        <TextField label={t('callSheet.day.producer', 'Producer')} {...header('producedBy')} />
        <TextField label={t('callSheet.day.director', 'Director')} {...header('directedBy')} />
        <TextField
          className="wide"
          label={t('callSheet.day.weather', 'Weather')}
          placeholder={t('callSheet.day.weatherExample', '2 °C, rain from 17:00')}
          {...header('weatherSnippet')}
        />
        {place?.coordinates && (
          <div className="wide">
            <DayForecastLine place={place.coordinates} date={date} withSource>
              {(day) => (
                <Button size="sm" onClick={() => header('weatherSnippet').onChange(forecastText(day, t))}>
                  {t('callSheet.day.useForecast', 'Use this forecast')}
                </Button>
              )}
            </DayForecastLine>
          </div>
        )}
      </div>
      {isUnplanned && (
        <Notice tone="warning">
          {t('callSheet.day.unplanned', 'Nobody shoots on this day. Check the date, or the shoot schedule.')}
        </Notice>
      )}
      {days.length > 1 && (
        <ToggleSwitch
          label={t('callSheet.day.several', 'Several days on this sheet')}
          checked={Boolean(sheet.isMultiDay)}
          onChange={() =>
            editSheet((current) => ({
              ...current,
              isMultiDay: !current.isMultiDay,
              selectedDates: current.selectedDates?.length ? current.selectedDates : date ? [date] : [],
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
              checked={chosen.has(day)}
              onChange={(isChosen) =>
                editSheet((current) => {
                  const others = (current.selectedDates ?? []).filter((other) => other !== day)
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
