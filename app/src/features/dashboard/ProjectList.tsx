/*
 * Draws the given projects as one list, as trash cards or normal cards by the board's view, each
 * inside its own error boundary. Clicks on names and keys are handled on the list rather than in
 * the cards: the handlers find the card by its `data-project` and pass its id to the board. The
 * selection is kept by the caller and comes back as `selectedIds`.
 */
import type { MouseEvent } from 'react'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import { keepTextUnmarked } from '@/shared/hooks/ui/useRangeSelection'
import type { Project } from '@/types'
import { BrokenCard } from './cards/BrokenCard'
import { ProjectCard } from './cards/ProjectCard'
import { TrashCard } from './cards/TrashCard'
import { findCard, useCardKeys } from './cards/useCardKeys'
import type { useProjectBoard } from './useProjectBoard'
import './ProjectList.css'

type ProjectListProps = Pick<
  ReturnType<typeof useProjectBoard>,
  'board' | 'selectedIds' | 'folderOf' | 'isSearching'
> & {
  cards: readonly Project[]
  /** How many changes are asked for in each project, by its id. */
  requestCounts: Readonly<Record<string, number>>
}

export function ProjectList({
  board,
  cards,
  requestCounts,
  selectedIds,
  folderOf,
  isSearching,
}: ProjectListProps) {
  const keys = useCardKeys(board, cards, selectedIds.length > 0)
  const dayOf = useDayOfShoot(cards)

  // While some are selected, a press anywhere on a card adds or removes it.
  const selectInstead = (event: MouseEvent) => {
    // Only clicks inside the name link count. The checkbox has its own click handler, and handling
    // it here as well would toggle the card twice.
    const link = selectedIds.length > 0 && (event.target as Element).closest('h2 a')
    const id = link && findCard(link)?.dataset.project
    if (!id) return
    // This runs in the capture phase, before the link's own handler, which doesn't navigate once
    // the default is prevented.
    event.preventDefault()
    board.toggle(id, event)
  }

  return (
    <ul className="project-grid" {...keys} onClickCapture={selectInstead} onMouseDown={keepTextUnmarked}>
      {cards.map((project) => {
        const { id, folderId } = project
        // A card gets a plain boolean instead of the list of ids, so selecting one doesn't make
        // the memoised others render.
        const common = {
          project,
          today: dayOf(project),
          isSelected: selectedIds.includes(id),
          onToggle: board.toggle,
        }
        return (
          <ErrorBoundary key={id} resetKey={project.lastEdited} fallback={<BrokenCard project={project} />}>
            {board.view === 'trash' ? (
              <TrashCard {...common} openDialog={board.openDialog} />
            ) : (
              <ProjectCard
                {...common}
                requestCount={requestCounts[id]}
                isArmed={board.deleteConfirmationId === id}
                folder={isSearching ? folderOf(folderId) : undefined}
              />
            )}
          </ErrorBoundary>
        )
      })}
    </ul>
  )
}
