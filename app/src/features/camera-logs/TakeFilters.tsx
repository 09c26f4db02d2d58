/*
 * Controls that narrow the list by text, day, camera and circled takes. They keep no state: each
 * one sends a full copy of `filter` with its own field replaced, so the others stay as they were.
 * In the filter an empty string means no restriction, and the two selects translate it to and from
 * the value `all`. A select is left out while there is nothing to choose between.
 */
import { Star } from 'lucide-react'
import { useMemo } from 'react'
import type { CameraLogFilter } from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField, Select } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { CameraMark } from './CameraMark'
import './TakeFilters.css'

/** A choice without a value would show nothing. */
const all = 'all'

interface TakeFiltersProps {
  filter: CameraLogFilter
  letters: readonly string[]
  /**
   * Must be the takes before filtering by day: with those of the chosen day alone, only one day
   * would be found and the select to leave it would vanish.
   */
  rows: readonly CameraLogRow[]
  /** The shooting day that goes on. */
  today: string
  onChange: (filter: CameraLogFilter) => void
}

/** Narrows the list, and what is exported. */
export function TakeFilters({ filter, letters, rows, today, onChange }: TakeFiltersProps) {
  const { t, locale } = useTranslation()
  const { query, day, camera, onlyCircled } = filter
  // Takes without a date add nothing. Dates written like 2027-03-01 sort correctly as text, so
  // reversing puts the newest first.
  const days = useMemo(() => [...new Set(rows.flatMap(({ date }) => date || []))].sort().reverse(), [rows])
  // Only the label differs for today; its value remains the plain date, which is what the filter
  // stores.
  const dayOption = (date: string) => {
    const name = formatPeriodInWords(date, date, locale)
    return {
      value: date,
      label: date === today ? t('cameraLogs.filter.today', 'Today, {day}', { day: name }) : name,
    }
  }
  return (
    <div className="take-filters">
      <SearchField
        label={t('cameraLogs.filter.search', 'Find takes')}
        value={query}
        onChange={(text) => onChange({ ...filter, query: text })}
      />
      {days.length > 1 && (
        <Select
          isView
          aria-label={t('cameraLogs.columns.date', 'Date')}
          value={day || all}
          onChange={(date) => onChange({ ...filter, day: date === all ? '' : date })}
          options={[
            ...days.filter((date) => date === today).map(dayOption),
            { value: all, label: t('cameraLogs.filter.allDays', 'All days') },
            ...days.filter((date) => date !== today).map(dayOption),
          ]}
        />
      )}
      {letters.length > 1 && (
        <Select
          isView
          aria-label={t('cameraLogs.columns.camera', 'Camera')}
          value={camera || all}
          onChange={(letter) => onChange({ ...filter, camera: letter === all ? '' : letter })}
          options={[
            { value: all, label: t('cameraLogs.filter.allCameras', 'All cameras') },
            ...letters.map((letter) => ({
              value: letter,
              label: t('ui.tape.camera', '{letter} Cam', { letter }),
              icon: <CameraMark letter={letter} />,
            })),
          ]}
        />
      )}
      <IconButton
        icon={Star}
        label={t('cameraLogs.filter.circled', 'Circled takes only')}
        pressed={onlyCircled}
        onClick={() => onChange({ ...filter, onlyCircled: !onlyCircled })}
      />
    </div>
  )
}
