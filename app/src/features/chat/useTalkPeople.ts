import {
  findProjectMembers,
  nameOfMember,
  useFormerMembers,
  useProjectMembers,
} from '@/core/collab/projectMembers'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { mentions } from './mentions'
import { chatName } from './participantLine'

/** Who writes and reads in a shared project, and what they are called there. */
export function useTalkPeople(projectId: string) {
  const user = useAuthContext().auth.user ?? null
  const people = useProjectMembers(projectId)
  const members = people.data ?? []
  const { data: former = {}, isLoading: isAsking } = useFormerMembers(projectId)
  const others = members.filter(({ uid }) => uid !== user?.uid)
  const profiles = Object.fromEntries(members.map((member) => [member.uid, member]))
  return {
    user,
    isLoading: people.isLoading,
    profiles,
    others,
    /** The names of all members. */
    names: members.flatMap((member) => nameOfMember(member) ?? []),
    /** Whom "@" offers. */
    offered: others.flatMap((member) => nameOfMember(member) ?? []),
    /** Whom a text calls with "@", also where somebody writes before the names have come. */
    async calledIn(text: string): Promise<string[]> {
      if (!text.includes('@')) return []
      const all = await findProjectMembers(projectId).catch(() => members)
      const allNames = all.flatMap((member) => nameOfMember(member) ?? [])
      return all.flatMap((member) =>
        member.uid !== user?.uid && mentions(text, nameOfMember(member) ?? '', allNames) ? [member.uid] : [],
      )
    },
    nameOf: (uid: string) =>
      chatName(uid, {
        user,
        profiles,
        resolveName: (id) => former[id] ?? (isAsking || people.isLoading ? '…' : id),
      }),
    photoOf: (uid: string) => profiles[uid]?.photoURL,
  }
}
