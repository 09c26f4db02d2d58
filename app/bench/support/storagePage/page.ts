/// <reference types="vite/client" />
import { freeze } from 'immer'
import { createStorageService } from '@/data/storageService'
import type { AppState, Project } from '@/types'
import { largeState } from '../../../test/sampleState'

export interface Measured {
  duration: number
  /** The longest time for which the page could not react meanwhile. */
  pause: number
}

const service = createStorageService()
let state: AppState

/** Posts itself messages all the time: whatever blocks the page shows as a gap between two of them. */
async function measure(work: () => Promise<unknown>): Promise<Measured> {
  const { port1, port2 } = new MessageChannel()
  let pause = 0
  let last = performance.now()
  port1.onmessage = () => {
    const now = performance.now()
    pause = Math.max(pause, now - last)
    last = now
    port2.postMessage(null)
  }
  port2.postMessage(null)
  await new Promise((resolve) => setTimeout(resolve, 50))
  pause = 0
  last = performance.now()
  const start = last
  await work()
  const duration = performance.now() - start
  await new Promise((resolve) => setTimeout(resolve, 0))
  port1.close()
  return { duration, pause }
}

const load = () =>
  measure(async () => {
    state = freeze((await service.loadState()).state, true)
  })

function fill(): Promise<Measured> {
  state = freeze({ ...state, ...(largeState() as AppState) }, true)
  return measure(() => service.saveNow(state))
}

/** Renames one row, as an edit does: everything else stays the same object. */
function edit(index: number): Promise<Measured> {
  const project = state.projects[index] as Project
  const [first, ...others] = project.categories
  if (!first) throw new Error('The project has no rows')
  const items = first.items.map((item, row) => (row ? item : { ...item, name: `${item.name} ${index}` }))
  const edited = { ...project, categories: [{ ...first, items }, ...others] }
  state = freeze({ ...state, projects: state.projects.with(index, edited) }, true)
  return measure(() => service.saveNow(state))
}

const exportZip = () => measure(() => service.exportBackup(state, { format: 'zip' }))

const countProjects = () => state.projects.length

Object.assign(window, { load, fill, edit, exportZip, countProjects })
