/*
 * Keeps track of the selected line and provides the actions that change the lines. The lines
 * belong to the caller: an action passes a function to change, which makes the next lines from the
 * setup before. For lookups the actions read the rendered lines from a ref, so they need not be
 * rebuilt when a line changes.
 */
import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import {
  defaultColor,
  type FrameLine,
  freeLineId,
  mostLines,
  withAspectRatio,
  withOwnSize,
} from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { FrameLineSetup } from '../frameLineSetup'
import { lineColors } from './lineTexts'

type ChangeSetup = (change: (before: FrameLineSetup) => Partial<FrameLineSetup>) => void

/** The lines with everything that one can do to them. The actions stay the same while a slider moves. */
export function useFrameLines(lines: readonly FrameLine[], change: ChangeSetup) {
  const { t } = useTranslation()
  const [selectedId, select] = useState<string | undefined>(lines[0]?.id)
  // An id that is gone falls back to the first line, so this is undefined only for an empty list.
  const selected = lines.find(({ id }) => id === selectedId) ?? lines[0]
  const latest = useRef(lines)
  useLayoutEffect(() => {
    latest.current = lines
  }, [lines])

  // The caller must pass a stable change; a new function on each render would rebuild the actions
  // and undo the memoizing of the components that get them.
  const actions = useMemo(() => {
    const edit = (next: (lines: FrameLine[]) => FrameLine[]) =>
      change((before) => ({ lines: next(before.lines) }))
    const placeOf = (id: string) => latest.current.findIndex((line) => line.id === id)
    const insert = (line: Omit<FrameLine, 'id'>, place = latest.current.length, wantedId?: string) => {
      // Holds for an undo as well: if the list has filled up meanwhile, the removed line doesn't
      // come back.
      if (latest.current.length >= mostLines) return
      // An undo asks for the old id and gets it unless another line has taken it since. Additions
      // and copies ask for none and get a free one.
      const isFree = wantedId !== undefined && placeOf(wantedId) < 0
      const id = isFree ? wantedId : freeLineId(latest.current)
      edit((all) => all.toSpliced(place, 0, { ...line, id }))
      select(id)
    }
    const update = (id: string, fields: Partial<FrameLine>) =>
      edit((all) => all.map((line) => (line.id === id ? { ...line, ...fields } : line)))
    return {
      select,
      update,
      reshape: (id: string, aspectRatio: number) =>
        edit((all) => all.map((line) => (line.id === id ? withAspectRatio(line, aspectRatio) : line))),
      /** Gives a line the typed size; its shape and name follow. */
      resize: (id: string, size: Pick<FrameLine, 'frameLineW' | 'frameLineH'>, squeeze: number) =>
        edit((all) =>
          all.map((line) => (line.id === id ? withOwnSize({ ...line, ...size }, squeeze) : line)),
        ),
      add: (aspectRatio: number) => {
        const used = new Set(latest.current.map(({ color }) => color))
        // The first palette colour that no line uses. Once all are taken, further lines get
        // defaultColor.
        const color = lineColors.find((candidate) => !used.has(candidate)) ?? defaultColor
        insert(withAspectRatio({ id: '', enabled: true, color }, aspectRatio))
      },
      copy: (id: string) => {
        const line = latest.current[placeOf(id)]
        if (line) insert(line, placeOf(id) + 1)
      },
      move: (id: string, by: 1 | -1) =>
        edit((all) => {
          // Moving b down in a, b, c: from is 1, the list without b is a, c, and b goes in at 2,
          // which gives a, c, b. Math.max keeps the first line in place when moved up, since an
          // index of -1 would count from the end.
          const from = all.findIndex((line) => line.id === id)
          return all.toSpliced(from, 1).toSpliced(Math.max(0, from + by), 0, ...all.slice(from, from + 1))
        }),
      remove: (id: string) => {
        const place = placeOf(id)
        const line = latest.current[place]
        if (!line) return
        // The line below takes over the selection, or the one above if the last was removed. This
        // happens only if the removed line was selected. Its place is read before the edit, so
        // that the undo can put it back there.
        const neighbor = latest.current[place + 1] ?? latest.current[place - 1]
        select((present) => (present === id ? neighbor?.id : present))
        edit((all) => all.filter((other) => other.id !== id))
        showToast({
          message: t('frameLineComposer.removed', 'Line removed'),
          // The line comes back with its id, by which other lines may be centered in it.
          action: { label: t('common.undo', 'Undo'), onClick: () => insert(line, place, id) },
        })
      },
    }
  }, [change, t])
  return { selected, actions }
}

export type LineActions = ReturnType<typeof useFrameLines>['actions']
