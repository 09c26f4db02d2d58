import { type KeyboardEvent, type MouseEvent, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { isRowLocked } from '@/shared/hooks/collab/useRowVisits'
import { useLongPress } from '@/shared/hooks/ui/useLongPress'
import type { useRangeSelection } from '@/shared/hooks/ui/useRangeSelection'
import { showToast } from '@/shared/services/showToast'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { isAddLine, type ShotGroup } from './shotGroups'
import { placeBefore, type ShotActions } from './useShotActions'

interface EventOptions {
  projectId: string
  groups: readonly ShotGroup[]
  selection: ReturnType<typeof useRangeSelection>
  actions: ShotActions
  onEdit: (ids: readonly string[]) => void
  onFrame: (id: string) => void
  onMenu: (id: string, anchor: HTMLElement) => void
  focusRow: (id: string) => void
}

const rowOf = (target: EventTarget) => (target as HTMLElement).closest<HTMLElement>('[data-row-id]')
const armedTime = 3000
const isCoarse = () => window.matchMedia('(pointer: coarse)').matches

/** One set of listeners for all rows: what a press on a part of a row, or a key on the row itself, does. */
export function useShotEvents(options: EventOptions) {
  const { projectId, groups, selection, actions, onEdit, onFrame, onMenu, focusRow } = options
  const { t } = useTranslation()
  const armed = useRef({ id: '', time: 0 })
  const shots = groups.flatMap((group) => group.shots)
  const { selectedIdSet: selected, toggleSelection } = selection
  /** The selected rows where this is one of them, else this one. */
  const chosen = (id: string) =>
    selected.has(id) ? shots.flatMap((shot) => (selected.has(shot.id) ? shot.id : [])) : [id]

  const longPress = useLongPress((target) => {
    const id = rowOf(target)?.dataset.rowId
    if (id && !target.closest('input, textarea, .grip')) toggleSelection(id)
  })

  const handleClick = (event: MouseEvent<HTMLElement>) => {
    const id = rowOf(event.target)?.dataset.rowId
    const part = (event.target as HTMLElement).closest<HTMLElement>('[data-part]')?.dataset.part
    if (!id || !shots.some((shot) => shot.id === id) || isEditableTarget(event)) return
    if (part === 'select' || event.shiftKey || event.metaKey || event.ctrlKey) toggleSelection(id, event)
    else if (isCoarse() && selected.size) toggleSelection(id)
    else if (part === 'frame') onFrame(id)
    else if (part === 'edit') onEdit(chosen(id))
  }

  const handleContextMenu = (event: MouseEvent<HTMLElement>) => {
    const row = rowOf(event.target)
    const id = row?.dataset.rowId
    if (!id || !shots.some((shot) => shot.id === id) || isEditableTarget(event)) return
    event.preventDefault()
    if (isRowLocked(row)) return
    if (!isCoarse()) onMenu(id, row)
    else if (longPress.take()) toggleSelection(id)
  }

  const step = (id: string, direction: 1 | -1) => {
    const group = groups.find((entry) => entry.shots.some((shot) => shot.id === id))
    const main = group?.shots.filter((shot) => !shot.is_subshot || shot.id === id) ?? []
    const place = main.findIndex((shot) => shot.id === id)
    const other = main[place + direction]
    const sceneId = group?.scene?.id ?? null
    if (other) {
      actions.move([id], {
        sceneId,
        after: direction > 0 ? other.id : placeBefore(projectId, other.id, [id]),
      })
    }
    requestAnimationFrame(() => focusRow(id))
  }

  const remove = (id: string, time: number) => {
    const ids = chosen(id)
    if (armed.current.id === id && time - armed.current.time < armedTime) {
      const next = shots[shots.findIndex((shot) => shot.id === ids.at(-1)) + 1]
      actions.remove(ids)
      selection.clearSelection()
      if (next) focusRow(next.id)
      return
    }
    armed.current = { id, time }
    showToast({
      message: t('preproduction.shots.deleteAgain', 'Press Delete once more to delete.'),
      topic: 'preproduction',
      duration: armedTime,
    })
  }

  /** Answers whether the key meant something here. */
  const runKey = (event: KeyboardEvent<HTMLElement>, id: string): boolean => {
    const { key, altKey, shiftKey } = event
    const direction = key === 'ArrowDown' ? 1 : key === 'ArrowUp' ? -1 : 0
    if (direction && altKey) step(id, direction)
    else if (direction && shiftKey) {
      const next = shots[shots.findIndex((shot) => shot.id === id) + direction]
      if (!selected.size) toggleSelection(id)
      if (next) {
        toggleSelection(next.id, { shiftKey: true })
        focusRow(next.id)
      }
    } else if ((event.metaKey || event.ctrlKey) && key.toLowerCase() === 'a')
      selection.selectAll(shots.map((shot) => shot.id))
    else if ((event.metaKey || event.ctrlKey) && key.toLowerCase() === 'd') {
      const [first] = actions.duplicate(chosen(id))
      if (first) requestAnimationFrame(() => focusRow(first))
    } else if (event.metaKey || event.ctrlKey || altKey) return false
    else if (key === 'Enter' || key === 'F2')
      rowOf(event.target)?.querySelector<HTMLElement>('[data-part="text"]')?.click()
    else if (key === 'ArrowRight') onEdit(chosen(id))
    else if (key === ' ') toggleSelection(id, event)
    else if (key === 'Delete' || key === 'Backspace') remove(id, event.timeStamp)
    else if (key === 'ContextMenu' || (key === 'F10' && shiftKey)) onMenu(id, event.target as HTMLElement)
    else return false
    return true
  }

  // Handles keys before the list itself reads the arrows.
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    const row = event.target as HTMLElement
    const id = row.dataset.rowId
    if (!id || (isRowLocked(row) && !event.key.startsWith('Arrow') && event.key !== 'Tab')) return
    const line = groups.flatMap(({ lines }) => lines).find((entry) => entry.id === id)
    if (line && isAddLine(line)) {
      if (event.key !== 'Enter') return
      row.querySelector('input')?.focus()
    } else if (!runKey(event, id)) return
    event.preventDefault()
    event.stopPropagation()
  }

  return {
    onClick: handleClick,
    onContextMenu: handleContextMenu,
    onKeyDownCapture: handleKey,
    ...longPress.handlers,
  }
}
