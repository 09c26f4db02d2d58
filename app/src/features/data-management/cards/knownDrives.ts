import type { DataProjectDrive } from '@/data/records/dataProjects'
import type { SessionDrive, TransferSession } from '@/data/records/transferSessions'

/**
 * The drives of a day under all names that its copies may know them by: a copy names its drive as it was called then. One
 * that was removed and chosen anew has the name of now.
 */
export function knownDrives(
  present: readonly DataProjectDrive[],
  sessions: readonly Pick<TransferSession, 'drives'>[],
): readonly (DataProjectDrive | SessionDrive)[] {
  const then = sessions.flatMap((session) => session.drives)
  const isStillThere = (drive: SessionDrive) => present.some(({ handleId }) => handleId === drive.handleId)
  return [...then.filter(isStillThere), ...present, ...then]
}
