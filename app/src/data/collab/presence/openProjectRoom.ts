import { generateId } from '@/shared/utils/generateId'
import type { ProjectMember } from '../collabProjectMembership'
import { createEntityLocks } from '../entityLocks/createEntityLocks'
import { fieldGroups } from '../fieldGroups'
import { createActivityTracker } from './createActivityTracker'
import { createCursors } from './createCursors'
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
    onGone(id) {
      locks.forget(id)
      cursors.forget(id)
    },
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
  const cursors = createCursors(companyLine, self)
  /** Whoever goes on to the next field is there before the last one has noticed. */
  let place: object | null = null
  const activity = createActivityTracker()
  activity.start(presence.setStatus)
  return {
    presence,
    locks,
    cursors,
    /** This person is at a field or record; `by` is the part of the page that says so. */
    enter(entityId: string, by: object, isEditing: boolean) {
      if (isEditing) locks.claim(entityId)
      else if (place !== by) locks.release()
      place = by
      presence.setFocus(entityId)
    },
    leave(by: object) {
      if (place !== by) return
      place = null
      locks.release()
      presence.setFocus(null)
    },
    setMembers(next: ReadonlyMap<string, ProjectMember>) {
      members = next
    },
    close() {
      activity.stop()
      locks.close()
      cursors.close()
      presence.close()
    },
  }
}

export type ProjectRoom = ReturnType<typeof openProjectRoom>
