/*
 * Brings together the form for one day, its paper and what can be done with the report. The form
 * tells through `onWrite` which part is being written, and the paper beside it marks that part.
 * Where the window is too narrow for both, the paper opens in a dialog instead. Changing the day
 * or starting one is left to the caller, through `onDay` and `onStart`.
 */
import { CalendarPlus, Eye, HardDriveDownload, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { collectShootingReport, deleteShootingDay, restoreShootingDay } from '@/core/data-management'
import { findShootDay } from '@/data/projects'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, Dialog, ProgressBar } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import { TwinDays } from '@/shared/components/TwinDays'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'
import { DayChoice } from './DayChoice'
import { ReportForm } from './ReportForm'
import { ReportPaper, type ReportPart } from './ReportPaper'
import { SendReportDialog } from './SendReportDialog'
import { onlyYouText, startTodayText } from './startWords'
import { useReportOnDrives } from './useReportOnDrives'
import './ReportEditor.css'

interface ReportEditorProps {
  project: Project
  dataProject: DataProject
  day: ShootingDay
  days: readonly ShootingDay[]
  today: string
  onDay: (id: string) => void
  onStart: (date: string) => void
}

/** The report of one day: the form, and beside it the paper as it will be. */
export function ReportEditor({ project, dataProject, day, days, today, onDay, onStart }: ReportEditorProps) {
  const { t } = useTranslation()
  // Together with the next line this makes three layouts. Up to 767 pixels the actions stand below
  // the form; from 1280 the paper stands beside it. Between them, say at 1000, the actions are at
  // the top and the paper needs the preview button.
  const isPhone = useMediaQuery('(max-width: 767px)')
  const hasPaper = useMediaQuery('(min-width: 1280px)')
  // Offers today only if all reports lie before it: with the 3rd and 4th, and today the 5th, it
  // does; one for the 5th or 6th is enough to stop it. The schedule has to allow the day as well.
  // `maybeShoots` is defined further down, which works because it is first called on rendering.
  const isTodayMissing = days.every(({ date }) => date < today) && maybeShoots(project, today)
  const [marked, setMarked] = useState<ReportPart>('notes')
  // One value for both dialogs, so they can't be open together: “Send…” in the preview replaces
  // it.
  const [opened, setOpened] = useState<'preview' | 'send' | null>(null)
  const { progress, exportPaper } = usePageExport({
    paper: {
      label: t('dailyReport.export', 'Export PDF'),
      make: (exportPdf) => {
        // Collected when the export runs, not on each render.
        const { data, fileName } = collectShootingReport(day)
        return exportPdf('shootingDayReport', data, fileName, { isBranded: true })
      },
    },
  })
  // Used among the actions and again in the preview dialog. On a phone it is the primary button,
  // except while a dialog is open, as the preview has “Export PDF” as its primary one.
  const send = (
    <Button
      data-edits
      icon={Send}
      variant={isPhone && !opened ? 'primary' : 'default'}
      onClick={() => setOpened('send')}
    >
      {t('dailyReport.send.button', 'Send…')}
    </Button>
  )
  // Built once and placed by width: in the header, or below the form on a phone. With the paper
  // beside the form, the preview button is left out.
  const actions = (
    <div className="report-actions">
      {!hasPaper && (
        <Button icon={Eye} onClick={() => setOpened('preview')}>
          {t('dailyReport.preview', 'Preview')}
        </Button>
      )}
      {send}
    </div>
  )
  // Can be empty, and the menu then goes without the entry for saving on the drives.
  const saveOnDrives = useReportOnDrives(day)
  const remove = () => {
    // Deletes first and offers the way back afterwards. “Undo” needs only the id, so it doesn't
    // depend on this day still being shown.
    deleteShootingDay(day.id)
    showToast({
      message: t('dailyReport.removed', 'Day {day} deleted, with its cards', { day: day.shootDayNumber }),
      action: { label: t('actions.undo', 'Undo'), onClick: () => restoreShootingDay(day.id) },
    })
  }
  const close = () => setOpened(null)
  return (
    <TabPage
      title={<DayChoice {...{ day, days, today, onDay, onStart }} />}
      views={
        isTodayMissing && (
          <>
            <Button icon={CalendarPlus} onClick={() => onStart(today)}>
              {startTodayText(t)}
            </Button>
            <small className="muted">{onlyYouText(t)}</small>
          </>
        )
      }
      actions={!isPhone && actions}
      more={[
        saveOnDrives && {
          label: t('dailyReport.drives.save', 'Save on the drives of the day'),
          icon: HardDriveDownload,
          onSelect: () => void saveOnDrives(),
        },
        {
          label: t('dailyReport.remove', 'Delete day'),
          icon: Trash2,
          danger: true,
          asksFirst: true,
          onSelect: remove,
        },
      ]}
    >
      {progress !== null && (
        <ProgressBar value={progress} label={t('dailyReport.exporting', 'Making the PDF…')} />
      )}
      <TwinDays day={day} onJoined={onDay} />
      <div className="daily-report">
        <ReportForm {...{ project, dataProject, day, days }} onWrite={setMarked} />
        {hasPaper && (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: a long paper scrolls, also by keys
          <aside className="report-side" tabIndex={0} aria-label={t('dailyReport.preview', 'Preview')}>
            <ReportPaper day={day} marked={marked} />
          </aside>
        )}
      </div>
      {isPhone && actions}
      {opened === 'preview' && (
        <Dialog
          isOpen
          title={t('dailyReport.title', 'Daily Report')}
          onClose={close}
          actions={
            <>
              {send}
              <Button variant="primary" onClick={exportPaper}>
                {t('dailyReport.export', 'Export PDF')}
              </Button>
            </>
          }
        >
          <ReportPaper day={day} />
        </Dialog>
      )}
      {opened === 'send' && <SendReportDialog day={day} name={project.name} onClose={close} />}
    </TabPage>
  )
}

/** A project without a schedule may shoot on any day. */
const maybeShoots = (project: Project, date: string) =>
  !project.shootSchedule?.shootingPeriods?.length || findShootDay(project, date) !== null
