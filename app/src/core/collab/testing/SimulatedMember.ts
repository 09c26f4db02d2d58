/*
 * Runs the shared projects driver for one uid, with plain fields in place of disk, baselines and
 * messages to the person. The driver changes memory through commit, and saved or save makes that
 * state the disk, from which restart begins again. Baselines, kept and told survive a restart,
 * while unsaved memory is gone. beforeStep runs ahead of saved, saveSharedBaseline, buildOn and
 * returnToOwner, so one that throws stops the step before it leaves anything behind.
 */
import { mergedGear } from '@/core/devices'
import { applyChanges, type Change, type Changes, type Memory, recordIn } from '@/data/changes'
import type { CollabServer, SnapshotPart } from '@/data/collab'
import type { SharedBaseline, SharedBaselines } from '@/data/collab/sharedBaselines'
import type { SharedProject } from '@/data/records/sharedProjects'
import { freeze } from '@/shared/utils/freeze'
import type { Project } from '@/types'
import { createSharedProjects, type OwnVersion } from '../createSharedProjects'

const createMemory = (): Memory => ({
  state: { projects: [], sharedProjects: [], sharedProjectPlaces: [] } as never,
  longLists: { syncQuestions: [] as never },
})

/** Somebody's device, with a disk that outlives the page. */
export class SimulatedMember {
  memory = createMemory()
  /**
   * Holds a reference, not a clone. It works as a snapshot because commit puts a new Memory in
   * place, which relies on applyChanges leaving the old one untouched.
   */
  private disk = this.memory
  private readonly baselines = new Map<string, SharedBaseline>()
  /** What was kept because it does not stand. */
  readonly kept: unknown[] = []
  /** The copies that the person was told of. */
  readonly told: string[] = []
  ownVersion: OwnVersion | null = null
  /** What the owner's record builds on since sharing ended. */
  common: object | null = null
  /** How many projects the status says are not sent. */
  unsent = 0
  driver: ReturnType<typeof createSharedProjects>
  readonly uid: string
  readonly server: CollabServer
  /** Called before every step that leaves a trace. */
  private readonly beforeStep: () => void

  constructor(uid: string, server: CollabServer, beforeStep = () => {}) {
    this.uid = uid
    this.server = server
    this.beforeStep = beforeStep
    // Comes last, because start hands uid and server to the driver.
    this.driver = this.start()
  }

  read = (id: string) => recordIn(this.memory, 'projects', id) as Project | undefined

  isShared = (id: string) => !!recordIn(this.memory, 'sharedProjects', id)

  seesBudget = (id: string) =>
    !!(recordIn(this.memory, 'sharedProjects', id) as SharedProject | undefined)?.canViewBudget

  commit(changes: Changes): void {
    for (const { after } of changes) freeze(after)
    // Changes whose before and after are the same object are dropped, so they do not count as
    // edits.
    this.memory = applyChanges(
      this.memory,
      changes.filter(({ before, after }) => before !== after),
    )
  }

  save(): void {
    this.disk = this.memory
  }

  /** The page goes, and comes back with what was on the disk. */
  restart(): void {
    // The old driver is told to stop before memory falls back to the disk, but its end is not
    // awaited. The new one then starts with no count of unsent projects.
    void this.driver.stop()
    this.unsent = 0
    this.memory = this.disk
    this.driver = this.start()
  }

  /** As somebody who has lost access: nothing of it is sent. */
  remove(id: string): void {
    const remove = (list: string): Change[] => {
      const before = recordIn(this.memory, list, id)
      // A change without after takes the record out, and a missing record gives no change, so
      // removing twice does no harm. Only memory is affected: until the next save, a restart
      // brings the record back.
      return before ? [{ key: list, id, before }] : []
    }
    this.commit([...remove('projects'), ...remove('sharedProjects')])
  }

  private start() {
    const key = (id: string, part: SnapshotPart) => `${part}/${id}`
    const baselines: SharedBaselines = {
      loadSharedBaseline: async (id, part) => this.baselines.get(key(id, part)) ?? null,
      saveSharedBaseline: async (id, part, { lineage, ...fields }) => {
        this.beforeStep()
        // Stored under a key such as budget/p1, at once and apart from the disk, so a baseline can
        // be newer than the memory that a restart returns to. A lineage of 0 or none becomes null.
        this.baselines.set(key(id, part), {
          ...structuredClone(fields),
          lineage: (lineage as number) || null,
          savedAt: 0,
        })
      },
      clearSharedBaseline: async (id, parts = ['project', 'budget']) => {
        for (const part of parts) this.baselines.delete(key(id, part))
        return true
      },
    }
    // The clock stands at 0 and its after never calls back, so nothing timed runs by itself and a
    // test has to set off each step.
    return createSharedProjects({
      uid: this.uid,
      server: this.server,
      baselines,
      state: {
        // Looks up this.memory on each call, so the driver sees its own commits straight away.
        read: (list, id) => recordIn(this.memory, list, id),
        readAll: (list) =>
          this.memory.longLists[list]?.flat() ?? (this.memory.state as Record<string, object[]>)[list] ?? [],
        commit: (changes) => this.commit(changes),
        saved: async () => {
          this.beforeStep()
          this.disk = this.memory
        },
      },
      clock: { now: () => 0, after: () => () => {} },
      mayLeaveDevice: () => true,
      embedNames: () => {},
      readOwnVersion: async () => this.ownVersion,
      flushOwn: async () => {},
      buildOn: async (_id, common) => {
        this.beforeStep()
        this.common = common
      },
      returnToOwner: async () => this.beforeStep(),
      revokeAccess: async (id) => this.remove(id),
      takeFromTrash: () => {},
      afterMerge: mergedGear,
      hasUnsentParts: async () => false,
      dropUnsentParts: async () => {},
      tellSetAside: (_id, _name, copyId) => this.told.push(copyId),
      // Keeps the project itself and answers with an id made from its own, so p1 becomes "copy of
      // p1". Conflicts land in the same list.
      setAside: async (project) => {
        this.kept.push(project)
        return `copy of ${project.id}`
      },
      onConflict: (conflict) => this.kept.push(conflict),
      onFailure: () => {},
      onUnsent: (count) => {
        this.unsent = count
      },
    })
  }
}
