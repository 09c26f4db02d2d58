/*
 * Shows one session in the detail pane: its day, number of cards and size on top, then each card
 * with its state on each drive and its recorded issues. What it offers depends on the session. A
 * deleted one can only be restored or closed, while the others can be edited, deleted, and marked
 * complete or reopened. Marking writes to the session directly; editing, deleting and restoring
 * are left to the parent through callbacks.
 */
import { FileDown, Pencil, Trash2 } from 'lucide-react'
import { otherIssues, updateTransferSession } from '@/core/data-management'
import { getCurrentUid } from '@/data/auth'
import { formatGigabytes } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, IconButton, Slate, SlateCell } from '@/shared/components'
import { DetailHead } from '@/shared/components/ListPage'
import { formatDate } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import { CardMark } from '../cards/CardMark'
import { StandingMark, standingWord } from '../cards/StandingMark'
import { offloadPath } from '../offloadAddress'
import { RecordedIssues } from '../transfer/RecordedIssues'
import { useDayReport } from '../useDayReport'
import type { HistoryEntry } from './useSessionHistory'
import './SessionDetailView.css'

/**
 * The callbacks carry no id, so the parent has to bind them to the entry it passes in.
 */
interface SessionDetailViewProps {
  entry: HistoryEntry
  onClose: () => void
  onEdit: () => void
  onDelete: () => void
  onRestore: () => void
}

/** A session with its cards, its drives and what went wrong. */
export function SessionDetailView({ entry, onClose, onEdit, onDelete, onRestore }: SessionDetailViewProps) {
  const { t } = useTranslation()
  // The day and its project can both be missing. Without a day the slate shows a dash for its
  // number but still has the date of the entry; the link to the day needs both, the daily report
  // only the day.
  const { session, day, dataProject, projectName, date, cards, bytes } = entry
  // The drives belong to the session, and each card brings a map of states keyed by handleId.
  // Every card therefore lists the same drives in the same order, and a drive missing from a
  // card's map shows as 'none'.
  const { manualComplete, deletedAt, drives } = session
  // Its busy flag goes to the report button, so progress shows where the report was started.
  const report = useDayReport()
  // Says only that somebody marked the session by hand. It is independent of the standing of the
  // cards, which are shown as they are even when this is true.
  const isClosed = Boolean(manualComplete)
  // One handler for both directions: on a closed session it passes undefined to take the mark
  // away, on an open one it stores the present time and the user's id. Without a current user the
  // id is null, so the mark still holds a time.
  const setComplete = () =>
    updateTransferSession(session.id, {
      manualComplete: isClosed ? undefined : { at: nowIso(), by: getCurrentUid() ?? null },
    })
  // deletedAt is tested twice, in the head and in the foot, and the two must agree: otherwise a
  // trashed session could be edited or deleted again. The size is given in decimal gigabytes, so
  // 64,000,000,000 bytes are passed on as 64.
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <h2>{session.label || projectName}</h2>
        </div>
        {!deletedAt && (
          <>
            <IconButton
              icon={Pencil}
              label={t('dataManagement.history.edit', 'Edit session')}
              onClick={onEdit}
            />
            <IconButton
              icon={Trash2}
              label={t('dataManagement.history.delete', 'Delete')}
              onClick={onDelete}
            />
          </>
        )}
      </DetailHead>
      <div className="ui-detail-body session-detail">
        <Slate>
          <SlateCell caption={t('dataManagement.step.day', 'Day')}>
            {day?.shootDayNumber ?? '–'} <small>{formatDate(date)}</small>
          </SlateCell>
          <SlateCell caption={t('dataManagement.day.cards', 'Cards')}>{cards.length}</SlateCell>
          <SlateCell caption={t('dataManagement.overview.size', 'Size')}>
            {formatGigabytes(bytes / 1e9)}
          </SlateCell>
        </Slate>
        <ul>
          {cards.map(({ card, offload, standing, sameFilesAs, drives: states }) => (
            <li key={offload.id}>
              <div className="line">
                <CardMark card={offload} />
                <b className="grow clip">{card.cardLabel}</b>
                <span className="secondary">{standingWord(t, standing, sameFilesAs)}</span>
              </div>
              <div className="on-drives">
                {drives.map(({ handleId, label }) => (
                  <span key={handleId} className="line">
                    <StandingMark state={states.get(handleId) ?? 'none'} />
                    <span className="clip">{label}</span>
                  </span>
                ))}
              </div>
              <RecordedIssues issues={otherIssues(offload)} />
            </li>
          ))}
        </ul>
        {!cards.length && (
          <p className="muted none">
            {t('dataManagement.history.noCards', 'No card was copied in this session.')}
          </p>
        )}
        {isClosed && (
          <p className="secondary none">
            {t('dataManagement.history.closed', 'Marked as complete on {date}', {
              date: formatDate(manualComplete?.at),
            })}
          </p>
        )}
      </div>
      <div className="ui-detail-foot">
        {deletedAt ? (
          <Button variant="primary" onClick={onRestore}>
            {t('dataManagement.history.restore', 'Restore')}
          </Button>
        ) : (
          <>
            <Button onClick={setComplete}>
              {isClosed
                ? t('dataManagement.history.reopen', 'Reopen')
                : t('dataManagement.history.complete', 'Mark as complete')}
            </Button>
            {day && dataProject && (
              <ButtonLink
                to={offloadPath({ dataProjectId: dataProject.id, dayId: day.id, step: 'transfer' })}
              >
                {t('dataManagement.history.openDay', 'Open the day')}
              </ButtonLink>
            )}
            {day && (
              <IconButton
                icon={FileDown}
                busy={report.isBusy}
                label={t('dataManagement.report', 'Daily report')}
                onClick={() => report.makeReport(day)}
              />
            )}
          </>
        )}
      </div>
    </>
  )
}
