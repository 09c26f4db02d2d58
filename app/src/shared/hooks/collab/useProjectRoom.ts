import { createContext, useContext, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { useProjectAccess } from '@/core/collab'
import { findProjectMembers, useProjectMembers } from '@/core/collab/projectMembers'
import type { ProjectMember } from '@/data/collab'
import { openProjectRoom, type ProjectRoom } from '@/data/collab/presence/openProjectRoom'
import { personColor } from '@/shared/components/PersonAvatar'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { subscribeToNothing } from '@/shared/utils/subscribeToNothing'

export interface JoinedRoom extends ProjectRoom {
  uid: string
  canEdit: boolean
  members: ReadonlyMap<string, ProjectMember>
}

/** Somebody else who plans the project, as its members know them. */
export interface Colleague {
  uid: string
  displayName: string | null
  photoURL: string | null
  color: string
}

export function colleagueOf({ members }: Pick<JoinedRoom, 'members'>, uid: string): Colleague {
  const { displayName, email, photoURL = null } = members.get(uid) ?? {}
  return { uid, displayName: displayName || email || null, photoURL, color: personColor(uid) }
}

/** Hands the room down from the open project to everything in it. */
export const ProjectRoomContext = createContext<JoinedRoom | null>(null)
/** The room in which those meet who have this project open; null for people who plan on their own. */
export const useJoinedRoom = () => useContext(ProjectRoomContext)

const nobody: readonly never[] = []
/** The other pages that have this project open. */
export function usePresentPages(room: Pick<ProjectRoom, 'presence'> | null) {
  return useSyncExternalStore(
    room?.presence.subscribe ?? subscribeToNothing,
    () => room?.presence.getPages() ?? nobody,
  )
}

/** Joins the others for as long as the project is open here. Alone, or without an account, nothing happens. */
export function useProjectRoom(projectId: string): JoinedRoom | null {
  const { isShared, canEdit } = useProjectAccess(projectId)
  const uid = useAuthContext().auth.user?.uid
  const [room, setRoom] = useState<ProjectRoom | null>(null)
  useEffect(() => {
    if (!isShared || !uid) return
    const opened = openProjectRoom(projectId, uid)
    setRoom(opened)
    return () => {
      opened.close()
      setRoom(null)
    }
  }, [projectId, isShared, uid])

  const pages = usePresentPages(room)
  const { data, refetch } = useProjectMembers(projectId, !!room && pages.length > 0)
  const members = useMemo(() => new Map(data?.map((member) => [member.uid, member])), [data])
  const stranger = data && pages.find((page) => !members.has(page.uid))?.uid
  useEffect(() => {
    if (stranger) void refetch() // somebody who joined the project a moment ago
  }, [stranger, refetch])
  useEffect(() => room?.setMembers(members), [room, members])
  // Whoever takes a field may only read the project by now. The answer is asked for once a minute at most.
  useEffect(
    () =>
      room?.locks.subscribe(() => {
        if (room.locks.getLedger().size) findProjectMembers(projectId).catch(() => {}) // The role known so far counts.
      }),
    [room, projectId],
  )

  return useMemo(
    () => (room && uid ? { ...room, uid, canEdit, members } : null),
    [room, uid, canEdit, members],
  )
}
