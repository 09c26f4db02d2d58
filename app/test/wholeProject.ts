import { vi } from 'vitest'
import { loadAppState } from '@/app/boot/loadAppState'
import { syncAccount } from '@/app/syncAccount'
import { createProject, deletePermanently, updateProject } from '@/core/projects'
import { addRecord, loadRecords, receivedRecords } from '@/core/records'
import { startAuth } from '@/data/auth'
import type { Companions, Example } from '@/data/companions'
import type { AnyList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { contracts } from '@/data/records/contracts'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { type CommonVersion, commonVersions } from '@/data/records/syncMarks'
import { entityKey, syncEngine } from '@/data/sync'
import { createBaselineStorage, openBaselineDatabase } from '@/data/sync/conflicts/baselineStorage'
import { listSideEffects } from '@/data/sync/side-effects/queue'

const companions = import.meta.glob<{ companions: Companions }>('../src/data/*/companions.ts')
const examples = import.meta.glob<{ example: Example }>('../src/data/*/companions.example.ts')
const domainOf = (file: string) => file.split('/').at(-2) ?? ''

const dayMs = 24 * 60 * 60 * 1000

/** What outlives its project only once others rely on it. */
const billed: Readonly<Record<string, object>> = { [rentalTransactions.key]: { invoice_number: 'R-1' } }

/** The application of somebody who is signed in, without its screens. */
export async function openApplication(uid: string) {
  await loadAppState(Promise.resolve())
  await startAuth()
  const stop = await syncAccount(uid)
  const whenSent = () =>
    vi.waitFor(async () => {
      if ((await listSideEffects()).length || syncEngine.getStatus() !== 'synced')
        throw new Error('Not sent yet')
    }, 60_000)

  /** A record of each kind that names the project. Its name says whether it goes with it. */
  async function addRecords(id: string, goes: string, stays: string) {
    for (const kind of recordKinds.values()) {
      if (kind.shape !== 'list' || kind.staysHere) continue
      const { key, partOf, goesWith, refersTo = {}, keepsDeleted }: AnyList = kind
      const named = Object.keys(refersTo).filter((field) => refersTo[field] === 'projects')
      const fields: readonly string[] = partOf ? [partOf] : (goesWith?.by ?? named)
      if (!fields.length) continue
      if (!partOf && goesWith === undefined && !keepsDeleted)
        throw new Error(`Let the kind ${key} say what becomes of its records: see "goesWith"`)
      await loadRecords(kind)
      const links = fields.map((field) => [
        field,
        refersTo[field] === 'projects' ? id : `${refersTo[field]}-one`,
      ])
      const name = partOf || goesWith ? goes : stays
      addRecord(kind, { id: `${key}-one`, name, ...billed[key], ...Object.fromEntries(links) })
    }
    addRecord(rentalTransactions, { id: 'mirror', name: goes, linked_project_id: id })
    const signed = { id: 'signed', projectId: id, name: stays, signatureProducer: { name: 'Ida' } }
    addRecord(contracts as AnyList, signed)
  }

  return {
    /** A project with everything. Each domain puts another text in it; answers these. */
    async makeProject(goes: string, stays: string) {
      const project = createProject({ name: goes })
      await addRecords(project.id, goes, stays)
      const texts: string[] = []
      for (const file of Object.keys(companions)) {
        const load = examples[file.replace('.ts', '.example.ts')]
        if (!load) throw new Error(`${file} needs an example beside it`)
        const text = `${goes}-${domainOf(file)}`
        const sections = await (await load()).example(project, text)
        if (sections) updateProject(project.id, (current) => ({ ...current, ...sections }))
        texts.push(text)
      }
      await whenSent()
      return { id: project.id, texts }
    },
    async deleteProject(id: string) {
      const isWhole = await deletePermanently(id)
      await whenSent()
      // What a version of a record held stays for a day, for other windows that may still work on it.
      const tomorrow = createBaselineStorage(openBaselineDatabase(), () => Date.now() + 2 * dayMs)
      await tomorrow.pruneStaleBaselines((type, entityId, rev) => {
        const common = receivedRecords.read(commonVersions.key, entityKey(type, entityId))
        return (common as CommonVersion | undefined)?.rev === rev
      })
      return isWhole
    },
    stop,
  }
}
