/*
 * Checks when an appointment loses its note of having been sent. It runs the hook against a real
 * project record: agree on a time, mark it as sent, save without a change, then move the time.
 */
import { renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { expect, it } from 'vitest'
import { createProject, findProject } from '@/core/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { markAppointmentSent } from './markAppointmentSent'
import { useProviderPickupAppointments } from './useProviderPickupAppointments'

it('no longer says that a provider knows of an appointment that has changed since', () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const wrapper = ({ children }: PropsWithChildren) => (
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>{children}</appContexts.auth>
  )
  const { result } = renderHook(() => useProviderPickupAppointments(id), { wrapper })
  const appointment = () => findProject(id)?.providerPickupAppointments?.house
  result.current.upsertAppointment('house', { pickupAt: '2026-10-23T08:30', notes: 'Ramp' })
  markAppointmentSent(id, 'house', 'server')
  // An empty patch changes nothing, so the note stays.
  result.current.upsertAppointment('house', {})
  expect(appointment()).toMatchObject({ sentVia: 'server' })
  result.current.upsertAppointment('house', { pickupAt: '2026-10-23T06:00' })
  // Compares the whole entry: the sending note is gone, the notes that weren't in the patch
  // remain, and without a user there is no `updatedBy`.
  expect(appointment()).toEqual({ pickupAt: '2026-10-23T06:00', notes: 'Ramp' })
})
