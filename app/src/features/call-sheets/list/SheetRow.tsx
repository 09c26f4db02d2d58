import { Ellipsis } from 'lucide-react'
import {
  countPeople,
  datesOf,
  effectiveSchedule,
  factsOfPaper,
  followedOf,
  hasCallSheetDrift,
  isOutdated,
  placeOfDay,
} from '@/data/call-sheets'
import { findShootDay } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { IconButton, Status } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { useIsLinkDead } from '../useIsLinkDead'
import type { LiveSheetData } from '../useLiveSheetData'
import './SheetRow.css'

interface SheetRowProps {
  project: Project
  sheet: CallSheet
  /** The project as it is now; without it nobody asks whether the sheet is up to date. */
  live: LiveSheetData | undefined
  onOpen: () => void
  onMenu: (button: Element) => void
}

export function SheetRow({ project, sheet, live, onOpen, onMenu }: SheetRowProps) {
  const { t, tPlural, locale } = useTranslation()
  const isLinkDead = useIsLinkDead(sheet)
  const dates = datesOf(sheet)
  const [date = ''] = dates
  const title = sheet.title?.trim() || t('callSheet.one', 'Call sheet')
  const number = findShootDay(project, date)
  const { crewCall } = effectiveSchedule(sheet)
  const hasDrifted = dates.some(
    (day) => live && hasCallSheetDrift(followedOf(sheet, day), live.snapshotFor(day)),
  )
  const people = sheet.snapshot ? countPeople(sheet, sheet.snapshot) : 0
  const details = [
    placeOfDay(project, date)?.name,
    people ? tPlural('callSheet.steps.crew', people, { one: '{count} person', other: '{count} people' }) : '',
  ].filter(Boolean)
  return (
    <li className="sheet-list-row">
      <button type="button" className="open" onClick={onOpen}>
        <span className="when">
          <b>{date ? formatPeriodInWords(date, dates.at(-1), locale) : '–'}</b>
          <small className="muted">
            {number &&
              t('callSheet.preview.dayOf', '{day} of {total}', { day: number.day, total: number.total })}
          </small>
        </span>
        <span className="what">
          <b className="clip">{title}</b>
          <small className="muted clip">{details.join(', ')}</small>
        </span>
        <span className="call">{crewCall || '--:--'}</span>
      </button>
      {hasDrifted ? (
        <Status level="triangle">{t('callSheet.drift.changed', 'Project changed')}</Status>
      ) : isLinkDead ? (
        <Status level="triangle">{t('callSheet.list.deadLink', 'Link no longer works')}</Status>
      ) : isOutdated(sheet, sheet.published && live && factsOfPaper(project, sheet, live.dayPlan)) ? (
        <Status level="triangle">{t('callSheet.list.outdated', 'Publish again')}</Status>
      ) : sheet.published ? (
        <Status level="half" isQuiet>
          {t('callSheet.list.published', 'Published')}
        </Status>
      ) : (
        <Status level="ring">{t('callSheet.list.draft', 'Draft')}</Status>
      )}
      <IconButton
        data-edits
        icon={Ellipsis}
        label={t('callSheet.list.more', 'More for {title}', { title })}
        onClick={({ currentTarget }) => onMenu(currentTarget)}
      />
    </li>
  )
}
