/*
 * Keeps shared projects in maps and hands out, for a uid, a CollabServer that reads and changes
 * them, so what one member writes the next can read. A snapshot goes through write, which checks
 * rights and base version, then stores the data with its number, hash, difference and writer.
 * Reads use that trail to answer with the missed differences or the whole data. When the owner
 * leaves, the project moves from projects to ended.
 */
import { merge } from '@/data/changes'
import type { CollabServer, SharedProjectHead, SnapshotPart } from '@/data/collab'
import type { SharedBudget } from '@/data/collab/sharedForm'
import { STORAGE_VERSION } from '@/data/schema'
import type { VersionRow } from '@/data/sync/syncServer'

type Role = SharedProjectHead['role']
type Update = Parameters<CollabServer['updateSnapshot']>[2]

interface Stored {
  version: number
  hash: string
  data: object
  /**
   * Grows in step with writers, one entry per version and the newest last, so the distance between
   * two versions is a count from the end. An undefined entry marks a step for which no difference
   * is at hand.
   */
  changes: (object | undefined)[]
  writers: string[]
  /** What stood under each number. */
  hashes: Map<number, string>
}

interface StoredProject {
  ownerUid: string
  members: Map<string, { role: Role; canViewBudget: boolean }>
  parts: Map<SnapshotPart, Stored>
}

/** Behaves as the procedures of the backend do. */
export class InMemoryCollabServer {
  readonly projects = new Map<string, StoredProject>()
  private readonly ended = new Map<string, StoredProject>()
  /** All projects that were ever shared. */
  private readonly known = new Set<string>()
  readonly versions = new Map<string, VersionRow>()
  /** Versions of the owners' own records. */
  readonly ownRevs = new Map<string, number>()
  writes = 0

  /**
   * Joining again replaces the role and rights. For an id without a project nothing happens, so
   * the owner's first write must come before.
   */
  join(projectId: string, uid: string, role: Role, canViewBudget = false): void {
    this.projects.get(projectId)?.members.set(uid, { role, canViewBudget })
  }

  /** Answers how to put everything back to how it is now. */
  copy(): () => void {
    const projects = structuredClone([...this.projects])
    const known = [...this.known]
    return () => {
      this.known.clear()
      for (const id of known) this.known.add(id)
      this.projects.clear()
      for (const [id, project] of projects) this.projects.set(id, project)
    }
  }

  as(uid: string): CollabServer {
    const access = (projectId: string, part: SnapshotPart) => {
      const project = this.projects.get(projectId)
      const member = project?.members.get(uid)
      // Being a member is enough for the project part, but the budget part needs canViewBudget
      // too. Callers get the same null for no project, no membership and no right.
      return project && member && (part === 'project' || member.canViewBudget)
        ? { ...project, ...member }
        : null
    }
    const headOf = ({ version, hash }: Stored) => ({
      version,
      hash,
      schemaVersion: STORAGE_VERSION,
      updatedAt: '',
      updatedByUid: uid,
      updatedByDeviceId: '',
    })
    return {
      listProjects: async () =>
        [...this.projects].flatMap(([projectId, { ownerUid, members, parts }]) => {
          const member = members.get(uid)
          if (!member || !(parts.size || members.size > 1)) return []
          const budget = member.canViewBudget ? parts.get('budget') : undefined
          const versions = {
            version: parts.get('project')?.version ?? null,
            hash: parts.get('project')?.hash,
            budgetVersion: budget?.version ?? null,
            budgetHash: budget?.hash,
          }
          return [
            { projectId, projectName: '', ownerUid, ...member, ...versions, canViewAllContracts: false },
          ]
        }),
      getProjectSnapshot: async (projectId, part, known) => {
        const stored = access(projectId, part)?.parts.get(part)
        if (!stored) return null
        const { version, data, changes, hashes } = stored
        const knownHash = hashes.get(known ?? 0)
        const head = { ...headOf(stored), ...(knownHash && { knownHash }) }
        // With 1001 known and 1003 stored, slice(-2) takes the last two differences. If nothing is
        // known, the list stays empty and the whole data is sent.
        const missed = known && known < version ? changes.slice(known - version) : []
        // Differences must cover the whole gap: an undefined one among them, or a gap longer than
        // the list, means whole data instead.
        const isKnown =
          missed.length > 0 && version - (known ?? 0) <= changes.length && !missed.includes(undefined)
        if (known === version) return head
        return structuredClone({ ...head, ...(isKnown ? { changes: missed as object[] } : { data }) })
      },
      listWritten: async (projectId, part, known) => {
        const { version = 0, changes = [], writers = [] } = access(projectId, part)?.parts.get(part) ?? {}
        return changes
          .map((difference, index) => ({ uid: writers[index] ?? null, difference: difference ?? null }))
          .slice(known - version)
          .reverse()
      },
      hasLost: async (projectId, version, hash) => {
        const stored = (this.projects.get(projectId) ?? this.ended.get(projectId))?.parts.get('project')
        // An id that was never shared counts as lost, while one deleted for good is still in known
        // and does not.
        if (!stored) return !this.known.has(projectId)
        // Lost means that the caller has seen a higher number than the stored one, or another hash
        // under the same number. A number without a noted hash passes.
        return version > stored.version || (stored.hashes.get(version) ?? hash) !== hash
      },
      getLastSnapshot: async (projectId, part) => {
        const ended = this.ended.get(projectId)
        const stored = ended?.ownerUid === uid && ended.parts.get(part)
        return stored ? structuredClone({ ...headOf(stored), data: stored.data }) : null
      },
      updateSnapshot: async (projectId, part, update) =>
        this.write(uid, projectId, part, structuredClone(update)),
      handInPrices: async (projectId, handedIn) => {
        const stored = this.projects.get(projectId)?.parts.get('budget')
        if (!stored || !access(projectId, 'project'))
          throw new Error('Only the editors of this project change it.')
        const { rates = {} } = stored.data as SharedBudget
        // Prices already stored win: { a: 5 } here and { a: 7, b: 3 } handed in give { a: 5, b: 3
        // }.
        const united = Object.entries(handedIn).map(([field, byRow]) => [
          field,
          { ...byRow, ...rates[field] },
        ])
        stored.data = { ...stored.data, rates: { ...rates, ...Object.fromEntries(united) } }
        stored.hash = `after ${stored.hash}`
        stored.version++
        // Without a difference for this step, a reader who is still before it gets the whole data.
        stored.changes.push(undefined)
        stored.writers.push(uid)
      },
      async register() {},
      leave: async (projectId, isOwner) => {
        const project = this.projects.get(projectId)
        if (isOwner && project) {
          this.ended.set(projectId, project)
          this.projects.delete(projectId)
        } else this.projects.get(projectId)?.members.delete(uid)
      },
      deleteForGood: async (projectId, known) => {
        const parts = this.projects.get(projectId)?.parts
        // An absent part counts as null. If either number differs from what the caller knows,
        // nothing is deleted and the answer is false.
        const isKnown = (['project', 'budget'] as const).every(
          (part) => (parts?.get(part)?.version ?? null) === known[part],
        )
        return isKnown && this.projects.delete(projectId)
      },
      findOwnRecord: async () => null,
      keepVersions: async (_owner, rows) => {
        for (const row of rows) this.versions.set(row.id, structuredClone(row))
      },
      fetchVersions: async (_owner, ids) =>
        structuredClone([...this.versions.values()].filter(({ id }) => ids.includes(id))),
    }
  }

  private write(uid: string, projectId: string, part: SnapshotPart, update: Update): number | null {
    // A new project stays a local object until the update is accepted, so a refused write leaves
    // no trace of it.
    const project = this.projects.get(projectId) ?? {
      ownerUid: uid,
      members: new Map([[uid, { role: 'owner', canViewBudget: true }]]),
      parts: new Map(),
    }
    const member = project.members.get(uid)
    if (!member || member.role === 'viewer' || (part === 'budget' && !member.canViewBudget))
      throw Object.assign(new Error('Only the editors of this project change it.'), { status: 403 })
    const stored = project.parts.get(part)
    // Must come before the version check: if the same update is sent again because its answer was
    // lost, its base is outdated, but the equal hash yields the stored version instead of null.
    if (stored?.hash === update.hash) return stored.version
    if ((stored?.version ?? null) !== update.baseVersion) return null
    // Sharing starts only from the owner's current own record: the revision in ownRevs must equal
    // ownRev, and missing on both sides counts as equal.
    if (!stored && part === 'project' && (this.ownRevs.get(projectId) ?? null) !== (update.ownRev ?? null))
      return null
    // Raised before the version is formed: the very first write gives 1 * 1000 + 1 = 1001, an
    // update of that part 1002, and a part first stored by the third write starts at 3001.
    this.writes++
    const { difference, hash } = update
    const data = difference ? merge(stored?.data ?? {}, difference) : (update.data ?? {})
    // Numbers go on where an earlier sharing ended.
    const version = (stored?.version ?? this.writes * 1000) + 1
    const hashes = new Map<number, string>(stored?.hashes).set(version, hash)
    project.parts.set(part, {
      version,
      hash,
      data,
      changes: [...(stored?.changes ?? []), difference],
      writers: [...(stored?.writers ?? []), uid],
      hashes,
    })
    this.projects.set(projectId, project)
    this.known.add(projectId)
    return version
  }
}
