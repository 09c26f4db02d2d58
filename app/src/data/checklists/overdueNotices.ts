import { getSetting, setSetting } from '@/shared/services/settings'
import { isOverdue, type MissingItem } from './missingItems'

/** Where people read what waits for them. The same id never appears twice, also after a reload. */
export interface NoticeBoard {
  raise: (id: string, item: MissingItem) => void
  /** What has turned up may be lost once more. */
  withdraw: (id: string) => void
  /** The ids that were raised and not withdrawn. */
  raised: () => readonly string[]
}

const start = 'missing-item-overdue:'

/** Another return is another loss. */
const noticeId = ({ projectId, rowId, finalizedAt }: MissingItem): string =>
  `${start}${projectId}:${rowId}:${finalizedAt}`

/** Raises each overdue item once, and takes back what no longer is one. */
export function announceOverdue(missing: readonly MissingItem[], board: NoticeBoard): void {
  const overdue = new Map(missing.filter(isOverdue).map((item) => [noticeId(item), item]))
  const raised = board.raised().filter((id) => id.startsWith(start))
  for (const id of raised) {
    if (!overdue.has(id)) board.withdraw(id)
  }
  for (const [id, item] of overdue) {
    if (!raised.includes(id)) board.raise(id, item)
  }
}

const key = 'overdue-notices'
const storedIds = (): string[] => {
  const ids = getSetting<unknown>(key, [])
  return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : []
}

interface NoticeBoardPorts {
  show: (id: string, item: MissingItem) => void
  remove?: (id: string) => void
}

/** Shows each notice once on this device, also when somebody has deleted it since. */
export const createNoticeBoard = ({ show, remove }: NoticeBoardPorts): NoticeBoard => ({
  raised: storedIds,
  raise(id, item) {
    setSetting(key, [...storedIds(), id])
    show(id, item)
  },
  withdraw(id) {
    setSetting(
      key,
      storedIds().filter((other) => other !== id),
    )
    remove?.(id)
  },
})
