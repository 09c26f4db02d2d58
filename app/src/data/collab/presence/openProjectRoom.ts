import { generateId } from '@/shared/utils/generateId'
import type { ProjectMember } from '../collabProjectMembership'
import { createEntityLocks } from '../entityLocks/createEntityLocks'
import { fieldGroups } from '../fieldGroups'
import { createActivityTracker } from './createActivityTracker'
import { createPresence } from './createPresence'
import { openRoomLine, type RoomLine } from './roomLine'

const instanceId = generateId()

/** Where the people who have a shared project open meet. */
export function openProjectRoom(projectId: string, uid: string) {
  const self = { uid, instanceId }
  const line = openRoomLine(projectId)
  let members: ReadonlyMap<string, ProjectMember> = new Map()
  const presence = createPresence(line, self, {
    onNewcomer: () => locks.repeat(),
    onGone: (id) => locks.forget(id),
  })
  /** Nobody is told anything while nobody is there. */
  const companyLine: RoomLine = {
    ...line,
    send: (event, message) => {
      if (presence.getPages().length) line.send(event, message)
    },
  }
  const locks = createEntityLocks({
    line: companyLine,
    self,
    groupOf: fieldGroups.getGroupMembers,
    mayHold: (id) => members.get(id)?.role !== 'viewer',
  })
  const activity = createActivityTracker()
  activity.start(presence.setStatus)
  return {
    presence,
    locks,
    setMembers(next: ReadonlyMap<string, ProjectMember>) {
      members = next
    },
    close() {
      activity.stop()
      locks.close()
      presence.close()
    },
  }
}

export type ProjectRoom = ReturnType<typeof openProjectRoom>
