import type { DataProject } from '@/data/records/dataProjects'
import type { SessionDrive, TransferSession } from '@/data/records/transferSessions'
import type { CardState } from '../cards/cardState'

export type NamedDrive = Pick<SessionDrive, 'handleId' | 'label'>

/** The drives of the production, and those that have left it with a copy of the card, as to the post house. */
export function drivesOfCard(
  { drives: states }: Pick<CardState, 'drives'>,
  { drives }: Pick<DataProject, 'drives'>,
  sessions: readonly Pick<TransferSession, 'drives'>[],
): readonly NamedDrive[] {
  const named = new Map<string, NamedDrive>(drives.map((drive) => [drive.handleId, drive]))
  for (const drive of sessions.flatMap((session) => session.drives)) {
    const state = states.get(drive.handleId)
    const hasCard = state === 'whole' || state === 'reported'
    if (hasCard && !named.has(drive.handleId)) named.set(drive.handleId, drive)
  }
  return [...named.values()]
}
