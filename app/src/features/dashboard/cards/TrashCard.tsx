/*
 * Draws a deleted project with two ways out of the trash. Restoring acts at once, while deleting
 * for good only opens the board's purge dialog with this one id. It takes the props of a normal
 * card plus `openDialog`, and its memo helps only while `onToggle` and `openDialog` stay the same
 * functions.
 */
import { RotateCcw, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { restore } from '@/shared/hooks/projects/projectActions'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { classNames } from '@/shared/utils/classNames'
import type { Board } from '../boardContext'
import type { ProjectCardProps } from './ProjectCard'
import { SelectMark } from './SelectMark'
import './ProjectCard.css'

/** A deleted project: it can come back, or go for good. */
export const TrashCard = memo(function TrashCard({
  project,
  isSelected,
  onToggle,
  openDialog,
}: ProjectCardProps & Pick<Board, 'openDialog'>) {
  const { t } = useTranslation()
  const name = project.name || t('project.untitled', 'Untitled project')
  // The name is no link here. The list's keys act on a name link only, so the checkbox keeps its
  // place in the tab order, unlike on a normal card, and is how the keyboard selects.
  return (
    <li
      className={classNames('ui-card project-card is-deleted', isSelected && 'is-selected')}
      data-project={project.id}
    >
      <header>
        <SelectMark {...{ project, name, isSelected, onToggle }} />
        <div className="grow">
          <h2 className="clip">{name}</h2>
          <p className="clip muted">
            {[project.client, t('trash.deleted', 'Deleted {age}', { age: ageText(t, project.deletedAt) })]
              .filter(Boolean)
              .join(' · ')}
          </p>
        </div>
      </header>
      <footer>
        <Button size="sm" icon={RotateCcw} onClick={oncePerPress(() => restore([project.id]))}>
          {t('trash.restore', 'Restore')}
        </Button>
        <Button
          size="sm"
          icon={Trash2}
          onClick={() => openDialog({ kind: 'purge', ids: [project.id] })}
          aria-label={t('trash.deleteNamed', 'Delete {name} permanently', { name })}
        >
          {t('trash.delete', 'Delete permanently')}
        </Button>
      </footer>
    </li>
  )
})
