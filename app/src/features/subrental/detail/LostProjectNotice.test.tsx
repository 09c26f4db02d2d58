import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, deleteProject } from '@/core/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { LostProjectNotice } from './LostProjectNotice'

it.each([
  ['accepted', true, 1],
  ['accepted', false, 0],
  ['draft', true, 0],
  ['active', true, 0],
] as const)('tells of a deleted project while its gear is booked: %s, %s', (status, isDeleted, count) => {
  const { id } = createProject({ name: 'Zug' })
  if (isDeleted) deleteProject(id)
  const rental: RentalTransaction = { id: 'r', status, linked_project_id: id }
  render(<LostProjectNotice rental={rental} />)
  expect(screen.queryAllByText(/the gear stays booked/)).toHaveLength(count)
})
