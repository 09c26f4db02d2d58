import { expect, it, vi } from 'vitest'
import type { Contract } from '@/data/records/contracts'
import type { Translate } from '@/i18n'
import type { Project } from '@/types'
import { tiesOfMember } from './tiesOfMember'

it('names what somebody who leaves still has to fetch or bring back, and nothing that is over', () => {
  vi.setSystemTime('2026-11-24T12:00')
  const ida = { id: 'ida', name: 'Ida Nissen' }
  const appointment = {
    pickupAt: '2026-11-23T07:00',
    returnAt: '2026-11-27T18:00',
    pickupPerson: { name: 'Ida Nissen' },
    returnPerson: { name: 'ida nissen' },
  }
  const project = {
    id: 'p',
    providerPickupAppointments: {
      kranich: appointment,
      __crew_ida__: { ...appointment, pickupPerson: null, returnPerson: null },
    },
  } as unknown as Project
  const t = ((key: string) => key) as Translate
  const contractOf = (name: string, status: string, projectId = 'p') =>
    ({ projectId, status, formData: { contractor: { name }, duration: {} } }) as Contract
  const contracts = [
    contractOf('ida nissen', 'analog_uploaded'),
    contractOf('Ida Nissen', 'draft'),
    contractOf('Ivo Brandt', 'analog_uploaded'),
    contractOf('Ida Nissen', 'analog_uploaded', 'other'),
    { ...contractOf('Ida Nissen', 'analog_uploaded'), deleted: true },
  ]
  expect(tiesOfMember(t, project, ida, contracts)).toEqual([
    'project.crew.ties.contract',
    'project.crew.ties.return',
    'project.crew.ties.gearBack',
  ])
})
