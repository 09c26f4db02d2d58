import type { CollabServer } from '@/data/collab'
import { STORAGE_VERSION } from '@/data/schema'
import type { BaselineStorage } from '@/data/sync/conflicts/baselineStorage'
import { marksOf } from '@/data/sync/marksOf'
import type { SyncState } from '@/data/sync/syncPorts'
import { splitProjectVersions } from '@/data/sync/versions/projectVersionRows'
import type { OwnVersion } from './createSharedProjects'

interface OwnRecordPorts {
  state: Pick<SyncState, 'read' | 'commit'>
  baselines: Pick<BaselineStorage, 'loadBaselines' | 'saveBaselines'>
  server: Pick<CollabServer, 'findOwnRecord' | 'getLastSnapshot'>
}

/** A version that no row has: whatever stands on the server is news to a record that rests on it. */
const beforeAll = { rev: 1, hash: '' }

/** The owners' own records of their shared projects. They rest until sharing ends. */
export function createOwnRecords({ state, baselines, server }: OwnRecordPorts) {
  const marks = (id: string) => marksOf(state, 'projects', id)

  /** The version that this device and the server last had in common. */
  async function readOwnVersion(id: string): Promise<OwnVersion | null> {
    const { version } = marks(id)
    const [baseline] = version ? await baselines.loadBaselines([['projects', id, version.rev]]) : []
    const { data, schemaVersion } = baseline ?? {}
    return version && data ? { rev: version.rev, data, schemaVersion: schemaVersion ?? null } : null
  }

  /**
   * The owner's record rested while the project was shared: what stands there from before is written over. Where another
   * device has written or deleted it since sharing ended, that is news, and must not be.
   */
  async function adoptOwnVersion(id: string) {
    const record = await server.findOwnRecord(id)
    if (!record) return
    const last = await server.getLastSnapshot(id, 'project')
    const isNews = record.deleted || !last || Date.parse(record.updatedAt) > Date.parse(last.updatedAt)
    const { version, isDeletedHere, update } = marks(id)
    if (isNews && version) return
    const { rev, hash } = isNews && state.read('projects', id) ? beforeAll : record
    // A project that is missing may never have arrived. Only where the person has deleted it, that is sent.
    state.commit(update({ rev, hash }, isDeletedHere))
  }

  /** `common` is what all had last: edits that were made here since go on top of whatever the owner's record holds. */
  async function buildOn(id: string, common: object | null): Promise<void> {
    await adoptOwnVersion(id)
    const { version } = marks(id)
    if (!version || !common) return
    const { slimProject: data } = await splitProjectVersions(common)
    const { rev, hash } = version
    await baselines.saveBaselines([
      { type: 'projects', entityId: id, rev, hash, data, schemaVersion: STORAGE_VERSION, isApart: true },
    ])
  }

  return { readOwnVersion, buildOn }
}
