import { type DragEvent, useRef } from 'react'

export interface DropTarget {
  id: string
  type: 'folder' | 'project'
}

function targetOf(event: DragEvent): { element: HTMLElement; target: DropTarget } | null {
  const element = (event.target as Element).closest<HTMLElement>('[data-folder], [data-project]')
  if (!element) return null
  const { folder, project } = element.dataset
  const target: DropTarget =
    folder === undefined ? { id: project ?? '', type: 'project' } : { id: folder, type: 'folder' }
  return { element, target }
}

/**
 * Dragging with the mouse, by the browser's own means: nothing to load, and no card renders while one moves.
 * Keys and thumbs have the same in each card's menu.
 */
export function useProjectDrag(onDrop: (id: string, target: DropTarget) => void) {
  const dragged = useRef<string>(null)
  const marked = useRef<HTMLElement>(null)

  const mark = (element: HTMLElement | null) => {
    if (marked.current === element) return
    marked.current?.removeAttribute('data-drop')
    element?.setAttribute('data-drop', '')
    marked.current = element
  }
  const end = (event: DragEvent<HTMLElement>) => {
    mark(null)
    dragged.current = null
    delete event.currentTarget.dataset.dragging
  }
  return {
    onDragStart: (event: DragEvent<HTMLElement>) => {
      const card = (event.target as Element).closest<HTMLElement>('[data-project]')
      if (!card?.dataset.project) return
      dragged.current = card.dataset.project
      event.dataTransfer.effectAllowed = 'move'
      event.dataTransfer.setData('text/plain', card.querySelector('h2')?.textContent ?? '')
      // Keeps the folders in reach. A change within the event itself can end the drag.
      const board = event.currentTarget
      setTimeout(() => {
        if (dragged.current) board.dataset.dragging = ''
      })
    },
    onDragOver: (event: DragEvent) => {
      const found = dragged.current ? targetOf(event) : null
      const isItself = found?.target.type === 'project' && found.target.id === dragged.current
      mark(found && !isItself ? found.element : null)
      if (marked.current) event.preventDefault()
    },
    onDrop: (event: DragEvent<HTMLElement>) => {
      const id = dragged.current
      const found = id && targetOf(event)
      if (!found) return
      event.preventDefault()
      end(event)
      onDrop(id, found.target)
    },
    onDragEnd: end,
  }
}
