/*
 * Turns the upload tasks of useBoardItems into a short list over the board. Running and failed
 * tasks are counted apart, and each kind shrinks to one summary row when there are too many.
 * Cancel, retry and dismiss go back to the same actions object, which owns the tasks; nothing is
 * stored here.
 */
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import type { BoardItems } from './useBoardItems'

/**
 * Up to three running uploads are named; from the fourth on, one row counts them and offers
 * Cancel.
 */
const fewNames = 3

/** Pictures on their way to the board, and those that did not get there. */
export function UploadTasks({ actions }: { actions: BoardItems }) {
  const { t } = useTranslation()
  const running = actions.tasks.filter(({ status }) => status === 'running')
  // Four failures are all named, because a summary row for a single one would save no room. Five
  // give three names and a row for two; twenty give three names and a row for seventeen.
  const failed = actions.tasks.filter(({ status }) => status === 'error')
  // A whole folder of files that are no pictures would cover the board, and end below the screen.
  const others = failed.length > fewNames + 1 ? failed.slice(fewNames) : []
  // Without tasks there is no empty list left lying over the board.
  if (!actions.tasks.length) return null
  return (
    <ul className="board-tasks">
      {running.length > fewNames ? (
        <li className="is-running">
          <span role="status">{t('moodboard.left', 'Saving, {count} to go', { count: running.length })}</span>
          <Button size="sm" onClick={actions.cancel}>
            {t('ui.cancel', 'Cancel')}
          </Button>
        </li>
      ) : (
        running.map(({ id, file }) => (
          <li key={id} className="is-running">
            <span className="clip">{file.name}</span>
          </li>
        ))
      )}
      {failed.slice(0, failed.length - others.length).map((task) => (
        <li key={task.id} className="is-error">
          <span className="clip">{task.file.name}</span>
          <small>{task.error ?? t('moodboard.uploadFailed', 'Upload failed')}</small>
          <Button size="sm" onClick={() => actions.retry(task)}>
            {t('moodboard.retry', 'Retry')}
          </Button>
          <Button size="sm" variant="quiet" onClick={oncePerPress(() => actions.dismiss(task.id))}>
            {t('moodboard.dismiss', 'Dismiss')}
          </Button>
        </li>
      ))}
      {others.length > 0 && (
        <li className="is-error">
          <small>{t('moodboard.moreFailed', '{count} more were not saved', { count: others.length })}</small>
          <Button size="sm" onClick={() => others.forEach(actions.retry)}>
            {t('moodboard.retry', 'Retry')}
          </Button>
          <Button
            size="sm"
            variant="quiet"
            onClick={oncePerPress(() => {
              // Each call filters the newest list, not the one of this render, so dismissing
              // several in a row loses none of the removals.
              for (const { id } of others) actions.dismiss(id)
            })}
          >
            {t('moodboard.dismiss', 'Dismiss')}
          </Button>
        </li>
      )}
    </ul>
  )
}
