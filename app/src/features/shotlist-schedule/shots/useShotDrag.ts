import type { PointerEvent } from 'react'
import { getShots } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { type DropLine, dragWithLine } from '@/shared/hooks/ui/dragWithLine'
import { isAddLine, lastUpTo, type ShotGroup } from './shotGroups'
import { placeBefore, type ShotActions, type ShotTarget } from './useShotActions'

type Drop = DropLine & ShotTarget

/** Drags shots by their grips, also into other scenes. */
export function useShotDrag(
  projectId: string,
  groups: readonly ShotGroup[],
  selected: ReadonlySet<string>,
  /** Called with the shots and where they go. */
  onDrop: ShotActions['move'],
) {
  const { t } = useTranslation()
  const findDrop = (x: number, y: number, ids: readonly string[]): Drop | null => {
    const under = document.elementFromPoint(x, y)
    const row = under?.closest<HTMLElement>('[data-row-id]')
    const group = row
      ? groups.find(({ lines }) => lines.some(({ id }) => id === row.dataset.rowId))
      : groups.find(({ id }) => id === under?.closest<HTMLElement>('[data-scene-group]')?.dataset.sceneGroup)
    if (!group) return null
    const box = (row ?? under?.closest('.head'))?.getBoundingClientRect()
    if (!box) return null
    const sceneId = group.scene?.id ?? null
    const place = group.lines.findIndex(({ id }) => id === row?.dataset.rowId)
    const line = group.lines[place]
    const isAbove = !line || isAddLine(line) || y < box.top + box.height / 2
    // Sub-shots stay behind their parent: what comes between goes behind all of them.
    const rest = line ? group.lines.slice(isAbove ? place : place + 1) : group.lines
    const next = rest.find((entry) => !isAddLine(entry) && !entry.is_subshot && !ids.includes(entry.id))
    const last = lastUpTo(groups, group, ids)
    return {
      sceneId,
      after: next
        ? placeBefore(projectId, next.id, ids)
        : (last?.id ?? getShots(projectId).findLast(({ id }) => !ids.includes(id))?.id ?? null),
      y: line && isAbove ? box.top : box.bottom,
    }
  }

  /** Of several shots the scenes say more than the first one of them. */
  const labelOf = (ids: readonly string[]): string => {
    const scenes = groups.flatMap(({ scene, shots }) =>
      scene?.scene_number && shots.some(({ id }) => ids.includes(id)) ? [scene.scene_number] : [],
    )
    const named = [...new Set(scenes)].slice(0, 3).join(', ')
    const more = ids.length - 3
    if (!named) return String(ids.length)
    return more > 0
      ? `${named} ${t('preproduction.shots.moreDragged', '(+{count} more)', { count: more })}`
      : named
  }

  return (event: PointerEvent<HTMLElement>) => {
    const grip = (event.target as HTMLElement).closest('[data-part="grip"]')
    const row = grip?.closest<HTMLElement>('[data-row-id]')
    const id = row?.dataset.rowId
    if (!id || event.button !== 0) return
    const ids = selected.has(id) ? [...selected] : [id]
    const name = `${row.querySelector('.no')?.textContent ?? ''} ${row.querySelector('.grid-text')?.textContent ?? ''}`
    dragWithLine(event, {
      list: event.currentTarget,
      label: ids.length > 1 ? labelOf(ids) : name,
      findDrop: (x, y) => findDrop(x, y, ids),
      onDrop: (drop) => onDrop(ids, drop),
    })
  }
}
