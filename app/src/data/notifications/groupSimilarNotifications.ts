/*
 * Walks the list in its given order: the first entry not yet in a group gathers the later ones
 * that are alike, and the group takes its place. The joined entries stay available in the
 * metadata.
 */
import type { AppNotification } from '@/types'

export interface NotificationGroup extends AppNotification {
  isGroupParent: true
  groupChildren: string[]
  groupCount: number
}

/**
 * The anchor decides: without a project, type and time are enough; with one, the other must share
 * the project or the sender. A date that cannot be parsed gives NaN, which matches nothing.
 */
const isAlike = (anchor: AppNotification, other: AppNotification, windowMs: number) =>
  other.type === anchor.type &&
  Math.abs(Date.parse(other.createdAt) - Date.parse(anchor.createdAt)) <= windowMs &&
  (!anchor.projectId ||
    other.projectId === anchor.projectId ||
    (!!anchor.senderUid && other.senderUid === anchor.senderUid))

/** Joins what came of one kind, and from one place, within minutes of the first. */
export function groupSimilarNotifications(
  list: readonly AppNotification[],
  windowMinutes = 5,
): (AppNotification | NotificationGroup)[] {
  // Ids that already belong to a group, so that no entry appears twice.
  const taken = new Set<string>()
  return list.flatMap((anchor, index) => {
    if (taken.has(anchor.id)) return []
    // The anchor is let in by identity, so even one with an unreadable date is its own member.
    const members = list
      .slice(index)
      .filter(
        (other) =>
          !taken.has(other.id) && (other === anchor || isAlike(anchor, other, windowMinutes * 60_000)),
      )
    if (members.length === 1) return [anchor]
    for (const { id } of members) taken.add(id)
    return [
      {
        id: `group_${anchor.id}`,
        type: anchor.type,
        title: `${members.length} ${anchor.type} notifications`,
        message: `From ${anchor.projectName || anchor.senderName || 'multiple sources'}`,
        createdAt: anchor.createdAt,
        read: members.every(({ read }) => read),
        archived: false,
        isGroupParent: true,
        groupChildren: members.map(({ id }) => id),
        groupCount: members.length,
        metadata: { groupType: anchor.type, originalNotifications: members },
      },
    ]
  })
}
