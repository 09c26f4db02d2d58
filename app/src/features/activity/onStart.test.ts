import { expect, it, vi } from 'vitest'
import { addRecord, openHistory, updateRecord } from '@/core/records'
import { authStorage, sessionKey } from '@/data/auth/authStorage'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { getSetting, setSetting } from '@/shared/services/settings'
import type { Project } from '@/types'
import listenForEdits from './onStart'

it('tells what was left by the last page, and what somebody edits before this one has quite begun', async () => {
  const stored = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (name: string) => stored.get(name) ?? null,
    setItem: (name: string, text: string) => stored.set(name, text),
    removeItem: (name: string) => stored.delete(name),
  })
  const session = { access_token: 'h.e30.s', expires_at: Date.now(), user: { id: 'ada' } }
  await authStorage.setItem(sessionKey, JSON.stringify(session))
  setSetting('activity.unqueued', [{ token: 't', uid: 'ada', payload: { rows: [{ target_type: 'left' }] } }])

  addRecord(projects, { id: 'p', name: 'Nordkap', categories: [], temporaryGear: [] } as unknown as Project)
  addRecord(sharedProjects, { id: 'p', ownerUid: 'ada', role: 'owner' } as never)
  openHistory('p')
  updateRecord(projects, 'p', { client: 'Fjordlys' })
  listenForEdits()

  const told = async () =>
    (await listSideEffects('project-activity')).flatMap(({ payload }) =>
      (payload as { rows: { target_type?: string }[] }).rows.flatMap((row) => row.target_type ?? []),
    )
  await vi.waitFor(async () => expect(await told()).toEqual(['left', 'client']), 5000)
  await vi.waitFor(() => expect(getSetting('activity.unqueued', [])).toEqual([]))
})
