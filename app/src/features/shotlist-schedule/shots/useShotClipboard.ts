import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getShots, type ShotFields } from '@/core/preproduction'
import { inOneStep } from '@/core/records'
import { lastCounterOf } from '@/data/preproduction'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { isAddLine, lastUpTo, type ShotGroup } from './shotGroups'
import { copyOf, type ShotActions } from './useShotActions'
import { useShotTable } from './useShotTable'

const none: ReadonlySet<string> = new Set()

/** Whole shots stay as they are within a project. Elsewhere, as in a spreadsheet, they arrive as a table. */
export function useShotClipboard(
  projectId: string,
  groups: readonly ShotGroup[],
  chosen: (id: string) => readonly string[],
  actions: ShotActions,
  focusRow: (id: string) => void,
) {
  const { t } = useTranslation()
  const table = useShotTable(projectId)
  /** What was copied last, and the text by which it is known again. */
  const copied = useRef<{ text: string; shots: readonly Shot[] }>({ text: '', shots: [] })
  const [cutIds, setCutIds] = useState(none)
  /** The row that has the keys. Firefox sends these events to where the text selection stands, which may be elsewhere. */
  const rowIdOf = () => {
    const target = document.activeElement
    if (isEditableTarget({ target }) || isDialogOpen()) return undefined
    return target?.closest<HTMLElement>('.shot-grid [data-row-id]')?.dataset.rowId
  }

  const copy = (event: ClipboardEvent, isCut: boolean) => {
    const id = rowIdOf()
    const ids = id ? chosen(id) : []
    const shots = getShots(projectId).filter((shot) => ids.includes(shot.id))
    if (!shots.length || !event.clipboardData) return
    const text = table.write(shots, '\t')
    event.preventDefault()
    event.clipboardData.setData('text/plain', text)
    copied.current = { text, shots }
    setCutIds(isCut ? new Set(shots.map((shot) => shot.id)) : none)
  }

  /** A list from elsewhere may go through several scenes: then its shots belong there, as those of a file do. */
  const pasteTable = (
    text: string,
    place: Pick<ShotFields, 'scene_id' | 'scene_number'>,
    { shots }: ShotGroup,
    after: string | null,
  ): readonly string[] => {
    const found = table.read(text)
    if (!found.isOwnTable && new Set(found.rows.map(({ scene }) => scene)).size > 1) {
      table.add(found, found.ownColumns)
      return []
    }
    const before = lastCounterOf(shots.slice(0, shots.findIndex(({ id }) => id === after) + 1))
    const { rows, ownColumns } = table.read(text, () => () => before)
    let added: readonly string[] = []
    inOneStep(
      () => {
        table.addColumns(ownColumns)
        added = actions.insert(
          rows.map((row) => ({ project_id: projectId, ...table.fieldsOf(row).fields, ...place })),
          after,
        )
      },
      { description: t('preproduction.shots.insert', 'Insert shots') },
    )
    return added
  }

  const paste = (event: ClipboardEvent) => {
    const id = rowIdOf()
    const group = groups.find(({ lines }) => lines.some((line) => line.id === id))
    const text = event.clipboardData?.getData('text/plain') ?? ''
    if (!id || !group || !text.trim()) return
    event.preventDefault()
    const line = group.lines.find((entry) => entry.id === id)
    const last =
      line && !isAddLine(line) ? line : (group.shots.at(-1) ?? lastUpTo(groups, group, [...cutIds]))
    const after = last?.id ?? getShots(projectId).at(-1)?.id ?? null
    const sceneId = group.scene?.id ?? null
    const isOwn = text.replaceAll('\r', '') === copied.current.text.replaceAll('\r', '')
    let first: string | undefined
    if (isOwn && cutIds.size) {
      first = [...cutIds][0]
      if (!cutIds.has(after ?? '')) actions.move([...cutIds], { after, sceneId })
      setCutIds(none)
    } else {
      const place = { scene_id: sceneId, scene_number: '' }
      ;[first] = isOwn
        ? actions.insert(
            copied.current.shots.map((shot) => ({ ...copyOf(shot), ...place })),
            after,
          )
        : pasteTable(text, place, group, after)
    }
    if (first) requestAnimationFrame(() => focusRow(first))
  }

  const handle = useEffectEvent((event: ClipboardEvent) => {
    if (event.type === 'paste') paste(event)
    else copy(event, event.type === 'cut')
  })
  useEffect(() => {
    const listener = (event: ClipboardEvent) => handle(event)
    const kinds = ['copy', 'cut', 'paste'] as const
    for (const kind of kinds) document.addEventListener(kind, listener)
    return () => {
      for (const kind of kinds) document.removeEventListener(kind, listener)
    }
  }, [])

  return cutIds
}
