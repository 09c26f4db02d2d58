/*
 * Shows the facts that a call sheet will print, with a line that tells whether they still match
 * the project and lets somebody sync them. The outer component picks the frame, a card or a
 * foldable block, and hands its props on to one shared list of facts. Nothing is kept in state
 * here: syncing and the auto-sync switch go out through callbacks, and new values come back as
 * props.
 */
import { RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { Button, ToggleSwitch } from '@/shared/components'
import { formatDateTime, toDatetimeLocalValue, toIsoDay } from '@/shared/utils/dates'
import './CallSheetPreviewPanel.css'

interface CallSheetPreviewPanelProps {
  projectName: string
  clientName: string
  crewCount: number
  shootDayLabel: string
  location: string
  weatherSnippet: string
  schedule: { crewCall: string; lunch: string; wrap: string }
  /** The moment of the snapshot in ISO 8601. */
  snapshotAt: string | undefined
  /** Whether the project says something else by now. */
  hasDrift: boolean
  /**
   * The parent owns this value. The toggle callback carries no new value, so the parent has to
   * flip what it holds.
   */
  autoSync: boolean
  onToggleAutoSync: () => void
  onSync: () => void
  readOnly?: boolean
  t: Translate
  /** Which layout is shown; unless given, the width of the screen decides. */
  variant?: 'desktop' | 'mobile'
  /** The paper. */
  children?: ReactNode
}

/** What the sheet will print, and how fresh it is. */
export function CallSheetPreviewPanel({ variant, ...panel }: CallSheetPreviewPanelProps) {
  const title = panel.t('callSheet.preview.title', 'Preview Data')
  // Without a variant both frames are rendered and the styles have to hide one, so the facts stand
  // in the DOM twice. The paper goes into the desktop frame alone.
  return (
    <>
      {variant !== 'mobile' && (
        <aside className="sheet-preview of-desktop ui-card" aria-label={title}>
          <Facts {...panel} />
          {panel.children}
        </aside>
      )}
      {variant !== 'desktop' && (
        <details className="sheet-preview of-mobile ui-card">
          <summary>{title}</summary>
          <Facts {...panel} />
        </details>
      )}
    </>
  )
}

/**
 * A moment of today is shortened to its clock time: the local value 2027-01-04T09:30 loses its
 * first 11 characters and leaves 09:30. Other days keep their date.
 */
const timeOf = (moment: string) => {
  const isToday = toIsoDay(moment) === toIsoDay()
  return isToday ? toDatetimeLocalValue(moment).slice(11) : formatDateTime(moment)
}

function Facts({
  projectName,
  clientName,
  crewCount,
  shootDayLabel,
  location,
  weatherSnippet,
  schedule,
  snapshotAt,
  hasDrift,
  autoSync,
  onToggleAutoSync,
  onSync,
  readOnly,
  t,
}: Omit<CallSheetPreviewPanelProps, 'variant' | 'children'>) {
  // Pairs with an empty value are dropped below, but a crew of nobody stays, as the count is
  // already the text "0". Times that are not set leave no gap: 07:00, nothing and 19:00 become
  // "07:00, 19:00".
  const facts: [string, string][] = [
    [t('callSheet.preview.project', 'Project'), projectName],
    [t('callSheet.preview.client', 'Client'), clientName],
    [t('callSheet.preview.crewLinked', 'Crew Linked'), String(crewCount)],
    [t('callSheet.preview.day', 'Shoot day'), shootDayLabel],
    [t('callSheet.preview.location', 'Place'), location],
    [t('callSheet.preview.weather', 'Weather'), weatherSnippet],
    [
      t('callSheet.preview.times', 'Call, lunch, wrap'),
      [schedule.crewCall, schedule.lunch, schedule.wrap].filter(Boolean).join(', '),
    ],
  ]
  // Drift outranks the time of the last sync. With neither drift nor a snapshot the line stays
  // empty.
  return (
    <div className="sheet-facts">
      <dl>
        {facts
          .filter(([, value]) => value)
          .map(([name, value]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd className="clip" title={value}>
                {value}
              </dd>
            </div>
          ))}
      </dl>
      <div className="sync-line">
        <span className={hasDrift ? 'warn' : 'muted'}>
          {hasDrift
            ? t('callSheet.sync.changed', 'The project has changed')
            : snapshotAt && `${t('callSheet.sync.lastSync', 'Last synced')} ${timeOf(snapshotAt)}`}
        </span>
        <Button data-edits variant="quiet" size="sm" icon={RefreshCw} disabled={readOnly} onClick={onSync}>
          {t('callSheet.sync.button', 'Sync')}
        </Button>
        <ToggleSwitch
          label={t('callSheet.sync.autoSync', 'Auto-sync with project data')}
          checked={autoSync}
          disabled={readOnly}
          onChange={onToggleAutoSync}
        />
      </div>
    </div>
  )
}
