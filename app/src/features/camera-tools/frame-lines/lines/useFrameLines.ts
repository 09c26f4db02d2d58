import { useMemo, useState } from 'react'
import { defaultColor, type FrameLine, freeLineId, mostLines, withAspectRatio } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { FrameLineSetup } from '../frameLineSetup'
import { lineColors } from './lineTexts'

type ChangeSetup = (change: (before: FrameLineSetup) => Partial<FrameLineSetup>) => void

/** The lines with everything that one can do to them. */
export function useFrameLines(lines: readonly FrameLine[], change: ChangeSetup) {
  const { t } = useTranslation()
  const [selectedId, select] = useState<string | undefined>(lines[0]?.id)
  const selected = lines.find(({ id }) => id === selectedId) ?? lines[0]

  const actions = useMemo(() => {
    const edit = (next: (lines: FrameLine[]) => FrameLine[]) =>
      change((before) => ({ lines: next(before.lines) }))
    const insert = (line: FrameLine, place?: number) => {
      edit((all) => {
        if (all.length >= mostLines) return all
        const free = all.some(({ id }) => id === line.id) ? { ...line, id: freeLineId(all) } : line
        return all.toSpliced(place ?? all.length, 0, free)
      })
      select(line.id)
    }
    return {
      select,
      update: (id: string, fields: Partial<FrameLine>) =>
        edit((all) => all.map((line) => (line.id === id ? { ...line, ...fields } : line))),
      add: (all: readonly FrameLine[], aspectRatio: number) => {
        const used = new Set(all.map(({ color }) => color))
        const color = lineColors.find((candidate) => !used.has(candidate)) ?? defaultColor
        insert(withAspectRatio({ id: freeLineId(all), enabled: true, color }, aspectRatio))
      },
      copy: (all: readonly FrameLine[], line: FrameLine) =>
        insert({ ...line, id: freeLineId(all) }, all.indexOf(line) + 1),
      move: (line: FrameLine, by: 1 | -1) =>
        edit((all) => {
          const from = all.findIndex(({ id }) => id === line.id)
          const rest = all.toSpliced(from, 1)
          return rest.toSpliced(Math.max(0, from + by), 0, ...all.slice(from, from + 1))
        }),
      remove: (all: readonly FrameLine[], line: FrameLine) => {
        const place = all.indexOf(line)
        edit((present) => present.filter(({ id }) => id !== line.id))
        showToast({
          message: t('frameLineComposer.removed', 'Line removed'),
          action: { label: t('common.undo', 'Undo'), onClick: () => insert(line, place) },
        })
      },
    }
  }, [change, t])
  return { selected, ...actions }
}
