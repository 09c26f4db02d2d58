/*
 * Turns the stored sessions into entries for the history, each joined with its day, project,
 * cards, size and overall standing. The hook reads the records and the running copies, looks up
 * relations by id, and has `cardsOf` judge the cards of a session in the light of the other
 * sessions of its day. Unless it was completed by hand, an entry takes the worst standing among
 * its cards. At the end the entries are sorted by date and split into present and deleted ones.
 */
import { groupBy } from '@common/groupBy'
import { useMemo } from 'react'
import {
  cardOfCopy,
  getOffloads,
  getOffloadsOf,
  getTransferSessions,
  type KnownCard,
  useCopies,
} from '@/core/data-management'
import { useRecords } from '@/core/records'
import type { CopyProgress } from '@/data/offloads'
import { type DataProject, dataProjects as dataProjectRecords } from '@/data/records/dataProjects'
import { type Offload, offloads as offloadRecords } from '@/data/records/offloads'
import { projects as projectRecords } from '@/data/records/projects'
import { shootingDays as dayRecords, type ShootingDay } from '@/data/records/shootingDays'
import { type TransferSession, transferSessions } from '@/data/records/transferSessions'
import { type CardStanding, type CardState, cardState } from '../cards/cardState'
import { knownDrives } from '../cards/knownDrives'

export interface SessionCard extends CardState {
  card: KnownCard
  offload: Offload
}

export interface HistoryEntry {
  id: string
  session: TransferSession
  day: ShootingDay | undefined
  dataProject: DataProject | undefined
  /** The name of the production, or of the project that older sessions belong to. */
  projectName: string
  /** "YYYY-MM-DD" */
  date: string
  cards: readonly SessionCard[]
  /**
   * The sum of `totalBytes` over `cards`, so a card that was copied twice in the session counts
   * once.
   */
  bytes: number
  /**
   * "closed" where the session was completed by hand, whatever the standing of its cards.
   */
  standing: CardStanding | 'closed'
}

/**
 * The first of these that a card of the session has becomes the standing of the whole: "safe",
 * "one-copy" and "safe" make "one-copy".
 */
const worstFirst: readonly CardStanding[] = [
  'busy',
  'bad',
  'same-files',
  'stopped',
  'one-copy',
  'open',
  'reported',
  'safe',
]

/** The cards of a session. Other computers may have copied them, too, in sessions of their own: `together` are those of its day. */
function cardsOf(
  offloads: readonly Offload[],
  together: readonly TransferSession[],
  day: ShootingDay | undefined,
  copies: ReadonlyMap<string, CopyProgress>,
  { drives: present, lostDrives: lost }: Partial<DataProject> = {},
): SessionCard[] {
  const drives = knownDrives(present ?? [], together)
  // A session that stands alone is judged by the copies it was given, which for a deleted one are
  // those deleted along with it.
  const all = together.length > 1 ? getOffloadsOf(together) : offloads
  // A map keeps the last value set for a key, so a card that was copied twice appears once, with
  // the copy that comes last in `offloads`. The label is lowercased for the key: "a001" and "A001"
  // are the same card if id and kind agree.
  const latest = new Map(
    offloads.map((offload) => {
      const card = cardOfCopy(offload, day)
      return [`${card.id} ${card.kind} ${card.cardLabel.toLowerCase()}`, { card, offload }]
    }),
  )
  return [...latest.values()].map(({ card, offload }) => {
    const state = cardState(card, { drives, present, lost, offloads: all, copies })
    // The state may rest on a copy from another session of the day. The entry then keeps its own
    // copy, so that its bytes count what this session has copied.
    return { ...state, card, offload: offloads.find((own) => own === state.offload) ?? offload }
  })
}

/** "260218" is 18 February 2026; sessions from before there were shooting days have no more than that. */
const dateOfForm = (text = '') =>
  /^\d{6}$/.test(text) ? `20${text.replace(/(..)(..)(..)/, '$1-$2-$3')}` : ''

const byId = <T extends { id: string }>(records: readonly T[]) =>
  new Map(records.map((record) => [record.id, record]))

/** All that was copied, the newest first, and apart from it what was deleted. */
export function useSessionHistory() {
  const sessions = useRecords(transferSessions)
  const days = useRecords(dayRecords)
  const dataProjects = useRecords(dataProjectRecords)
  const projects = useRecords(projectRecords)
  // Needed as a dependency of the memo, too: `getOffloads` isn't handed these records, so a change
  // here is what has it asked again.
  const offloads = useRecords(offloadRecords)
  const copies = useCopies()

  return useMemo(() => {
    const dayById = byId(days)
    const dataProjectById = byId(dataProjects)
    const projectById = byId(projects)
    // Cards that were deleted together with their session are shown with it in the trash.
    const deletedOf = groupBy(
      offloads.filter(({ deletedAt }) => deletedAt),
      ({ transferSessionId, deletedAt }) => `${transferSessionId} ${deletedAt}`,
    )
    const entryOf = (session: TransferSession): HistoryEntry => {
      const day = dayById.get(session.shootingDayId ?? '')
      const dataProject = dataProjectById.get(day?.dataProjectId ?? '')
      // Session and time of deletion must both match, so a copy that was deleted on its own at
      // another time stays out.
      const own = session.deletedAt
        ? (deletedOf.get(`${session.id} ${session.deletedAt}`) ?? [])
        : getOffloads(session.id)
      const isAlone = session.deletedAt || !day
      // The session itself is filtered out of those of its day, so that it isn't there twice.
      const together = isAlone
        ? [session]
        : [session, ...getTransferSessions(day.id).filter((other) => other.id !== session.id)]
      const cards = cardsOf(own, together, day, copies, dataProject)
      const isSettled = Boolean(session.manualComplete)
      return {
        id: session.id,
        session,
        day,
        dataProject,
        cards,
        projectName:
          dataProject?.name ??
          projectById.get(session.projectId ?? '')?.name ??
          session.sessionForm?.productionName ??
          '',
        date:
          day?.date ??
          (dateOfForm(session.sessionForm?.sessionDate) || (session.createdAt ?? '').slice(0, 10)),
        bytes: cards.reduce((sum, { offload }) => sum + offload.totalBytes, 0),
        standing: isSettled
          ? 'closed'
          : (worstFirst.find((standing) => cards.some((card) => card.standing === standing)) ?? 'open'),
      }
    }
    // Dates are compared as texts: in the form "YYYY-MM-DD" their alphabetical order is that of
    // time. Equal dates keep the order of `sessions`, as the sort is stable.
    const all = sessions.map(entryOf).sort((a, b) => {
      if (a.date < b.date) return 1
      if (a.date > b.date) return -1
      return 0
    })
    return {
      entries: all.filter(({ session }) => !session.deletedAt),
      trashed: all.filter(({ session }) => session.deletedAt),
    }
  }, [sessions, days, dataProjects, projects, offloads, copies])
}
