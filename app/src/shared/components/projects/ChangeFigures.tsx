/*
 * Shows the counts of a project's diff as buttons and turns a press into a filter on the rows of
 * its gear list. The filter, kept per project, and the switch for marks live behind shared hooks
 * instead of in this component. A press stores the filter first and then, if another tab is
 * active, navigates to the gear list, which is where the filter counts.
 */
import { Eye, EyeOff } from 'lucide-react'
import { useNavigate } from 'react-router'
import type { DiffFilter, ProjectDiff } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import {
  setDiffFilter,
  toggleDiffMarks,
  useDiffFilter,
  useDiffMarks,
} from '@/shared/hooks/projects/useDiffFilter'
import { IconButton } from '../Button'
import './ChangeFigures.css'

/** How many rows were added, changed, removed and left alone; a press on a figure leaves only these on the gear list. */
export function ChangeFigures({ projectId, diff }: { projectId: string; diff: ProjectDiff }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isListOpen = useActiveProjectTab()?.id === 'gear-list'
  const wanted = useDiffFilter(projectId)
  const hasMarks = useDiffMarks()
  // A stored filter counts only while the gear list is open. On another tab no figure is pressed,
  // so a press on "added" there sets 'added' even if it was stored before, instead of switching it
  // off.
  const filter = isListOpen ? wanted : 'all'
  const { added, modified, removed } = diff.summary
  const hasChanges = added + modified + removed > 0
  // While a filter is set the figures stay, even with no changes left, so that the pressed one can
  // still be released.
  if (!hasChanges && filter === 'all') {
    return <span className="planned">{t('workspace.changes.none', 'No changes')}</span>
  }
  // "unchanged" is what remains of the entries in `itemChangesById`: 10 entries with 2 added, 1
  // modified and 1 removed leave 6. A figure of zero is hidden below unless it is the current
  // filter.
  const figures: { mode: DiffFilter; sign: string; tone: string; count: number; label: string }[] = [
    {
      mode: 'added',
      sign: '+',
      tone: 'text-success',
      count: added,
      label: t('workspace.changes.added', 'added'),
    },
    {
      mode: 'modified',
      sign: '~',
      tone: 'text-info',
      count: modified,
      label: t('workspace.changes.modified', 'changed'),
    },
    {
      mode: 'removed',
      sign: '−',
      tone: 'text-error',
      count: removed,
      label: t('workspace.changes.removed', 'removed'),
    },
    {
      mode: 'unchanged',
      sign: '=',
      tone: 'muted',
      count: diff.itemChangesById.size - added - modified - removed,
      label: t('workspace.changes.unchanged', 'unchanged'),
    },
  ]
  // A second press on the same figure goes back to 'all'.
  const show = (mode: DiffFilter) => {
    setDiffFilter(projectId, mode === filter ? 'all' : mode)
    // A target of only a query keeps the current path, but replaces the whole query string.
    if (!isListOpen) void navigate('?tab=gear-list')
  }
  return (
    <span className="change-figures">
      {figures
        .filter(({ mode, count }) => count > 0 || mode === filter)
        .map(({ mode, sign, tone, count, label }) => (
          <button
            key={mode}
            type="button"
            className={`change ${tone}`}
            aria-pressed={mode === filter}
            title={
              mode === filter
                ? t('workspace.changes.showAll', 'Show all rows')
                : t('workspace.changes.showOnly', 'Show only what is {change}', { change: label })
            }
            onClick={() => show(mode)}
          >
            {sign}
            {count}
            <span className="sr-only"> {label}</span>
          </button>
        ))}
      <IconButton
        variant="quiet"
        size="sm"
        icon={hasMarks ? Eye : EyeOff}
        label={
          hasMarks
            ? t('workspace.changes.hideMarks', 'Hide marks of changes')
            : t('workspace.changes.showMarks', 'Show marks of changes')
        }
        onClick={toggleDiffMarks}
      />
    </span>
  )
}
