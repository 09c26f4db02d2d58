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
  /** Answers what is kept of the notice: nothing where that failed. */
  show: (id: string, item: MissingItem) => Promise<unknown>
  remove?: (id: string) => void
}

/** Shows each notice once on this device, also when somebody has deleted it since. */
export function createNoticeBoard({ show, remove }: NoticeBoardPorts): NoticeBoard {
  const underWay = new Set<string>()
  const keep = async (id: string, item: MissingItem) => {
    underWay.add(id)
    const isKept = await show(id, item)
    const isWanted = underWay.delete(id)
    // Noted before, it would be lost with a page that closes meanwhile.
    if (isKept && isWanted) setSetting(key, [...storedIds(), id])
    else if (isKept) remove?.(id)
  }
  return {
    raised: () => [...storedIds(), ...underWay],
    raise: (id, item) => void keep(id, item),
    withdraw(id) {
      underWay.delete(id)
      setSetting(
        key,
        storedIds().filter((other) => other !== id),
      )
      remove?.(id)
    },
  }
}
