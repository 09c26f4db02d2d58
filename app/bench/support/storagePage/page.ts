/// <reference types="vite/client" />
import { freeze } from 'immer'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { createStorageService } from '@/data/storageService'
import type { AppState, LibraryItem, Project } from '@/types'
import { largeState } from '../../../test/sampleState'
import { longShoot } from './longShoot'

export interface Measured {
  duration: number
  /** The longest time for which the page could not react meanwhile. */
  pause: number
}

const service = createStorageService()
let state: AppState
service.subscribe((event) => {
  if (event.type === 'received') state = freeze(event.update(state), true)
})

/**
 * Looks at the clock all the time: whatever blocks the page shows as a gap between two looks. Timers keep 4 ms apart.
 * Messages come closer, but hundreds of thousands of them are garbage whose removal is the longest pause of all.
 */
async function measure(work: () => Promise<unknown>): Promise<Measured> {
  let pause = 0
  let last = performance.now()
  const look = () => {
    const now = performance.now()
    pause = Math.max(pause, now - last)
    last = now
  }
  const watch = setInterval(look)
  await new Promise((resolve) => setTimeout(resolve, 50))
  pause = 0
  last = performance.now()
  const start = last
  await work()
  const duration = performance.now() - start
  await new Promise((resolve) => setTimeout(resolve, 0))
  look()
  clearInterval(watch)
  return { duration, pause }
}

const load = () =>
  measure(async () => {
    state = freeze((await service.loadState()).state, true)
  })

function fill(projects: number, rows: number): Promise<Measured> {
  state = freeze({ ...state, ...(largeState(projects, rows) as AppState) }, true)
  return measure(() => service.saveNow(state))
}

/** Renames one row, as an edit does: everything else stays the same object. */
function renameRow(projectIndex: number, name: string, place = 0) {
  const project = state.projects[projectIndex] as Project
  const [first, ...others] = project.categories
  if (!first) throw new Error('The project has no rows')
  const items = first.items.map((item, row) => (row === place ? { ...item, name } : item))
  const edited = { ...project, categories: [{ ...first, items }, ...others] }
  state = freeze({ ...state, projects: state.projects.with(projectIndex, edited) }, true)
}

function edit(projectIndex: number, name: string): Promise<Measured> {
  renameRow(projectIndex, name)
  return measure(() => service.saveNow(state))
}

const saveProject = (change: (project: Project) => Partial<Project>) =>
  measure(() => {
    const [project, ...others] = state.projects as [Project, ...Project[]]
    state = freeze({ ...state, projects: [{ ...project, ...change(project) }, ...others] }, true)
    return service.saveNow(state)
  })
const startLongShoot = () => saveProject(longShoot)
const logTake = (id: string) =>
  saveProject(({ cameraLogs = [] }) => ({ cameraLogs: [...cameraLogs, { id, scene: '12', take: '3' }] }))

/** Leaves the saving to the timers, as the application does. */
function editAndLeave(projectIndex: number, name: string, place?: number) {
  renameRow(projectIndex, name, place)
  service.scheduleAutosave(state)
}

function addOwnDevice(name: string) {
  const { deviceLibrary } = state
  const items = [...deviceLibrary.items, { id: name, name } as LibraryItem]
  state = freeze({ ...state, deviceLibrary: { ...deviceLibrary, items } }, true)
  service.scheduleAutosave(state)
}

/** Edits and saves until the page ends, and tells each number once its save is acknowledged. */
async function editForEver(projectIndex: number) {
  for (let count = 1; ; count++) {
    await edit(projectIndex, String(count))
    console.log(`saved ${count}`)
  }
}

const rowNames = (projectIndex: number) =>
  state.projects[projectIndex]?.categories[0]?.items.map(({ name }) => name)
const rowName = (projectIndex: number) => rowNames(projectIndex)?.[0]
const ownDevices = () => state.deviceLibrary.items.map(({ name }) => name)
const readState = () => JSON.stringify({ ...state, lastSaved: null })
const exportZip = () => measure(() => service.exportBackup(state, { format: 'zip' }))

async function exportBytes(): Promise<number[]> {
  const file = await service.exportBackup(state, { format: 'zip' })
  return [...new Uint8Array(await file.arrayBuffer())]
}

async function importBytes(bytes: number[]): Promise<string[]> {
  const { state: merged, warnings } = await service.importBackup(Uint8Array.from(bytes), state)
  state = merged
  return warnings
}

const saveFolders = (folders: unknown) => putAppSetting('projectFolders', folders)
const readFolders = () => getAppSetting('projectFolders')

const wipe = () => service.factoryReset()

Object.assign(window, {
  load,
  fill,
  edit,
  editAndLeave,
  startLongShoot,
  logTake,
  addOwnDevice,
  editForEver,
  rowName,
  rowNames,
  ownDevices,
  readState,
  exportZip,
  exportBytes,
  importBytes,
  saveFolders,
  readFolders,
  wipe,
})
