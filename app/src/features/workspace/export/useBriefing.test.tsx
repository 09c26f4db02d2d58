import { renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { expect, it } from 'vitest'
import { addContact, mergeContacts } from '@/core/contacts'
import { createProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import { sharedProjects } from '@/data/records/sharedProjects'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { textOfPdf } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { useBriefing } from './useBriefing'

const devices = { stockDeviceLibrary: [], catalogLoading: false } as unknown as DevicesSlice
const wrapper = ({ children }: PropsWithChildren) => (
  <appContexts.devices value={devices}>{children}</appContexts.devices>
)

it('prints the numbers of today, and day rates only for those who see the budget', async () => {
  stubPdfWorker()
  const stays = addContact({ name: 'Nuri', phone: '0171 22' })
  const goes = addContact({ name: 'Nuri', phone: '0171 11' })
  await mergeContacts({
    ops: [{ survivorId: stays.id, sourceIds: [goes.id] }],
    idMap: new Map([[goes.id, stays.id]]),
  })
  // Another device had no network meanwhile.
  const { id } = createProject({
    crew: [{ id: 'n', name: 'Nuri', contactId: goes.id }],
    temporaryCrew: [{ id: 't', name: 'Levin', dayRate: 450 }],
  })
  const { result } = renderHook(() => useBriefing(id), { wrapper })
  const text = async () => {
    await expect.poll(() => result.current.briefing, { timeout: 10_000 }).toBeTruthy()
    return (await textOfPdf(result.current.briefing?.blob as Blob)).join('')
  }
  expect(await text()).toMatch(/0171 22.*450/s)
  addRecord(sharedProjects, { id, role: 'editor', canViewBudget: false } as never)
  await expect.poll(text).not.toContain('450')
  expect(await text()).toContain('Levin')
})
