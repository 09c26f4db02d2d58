import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, findProject } from '@/core/projects'
import { NextVersion } from './NextVersion'

it('takes the number that somebody typed before they press the next button', () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  render(<NextVersion projectId={id} />)
  fireEvent.click(screen.getByRole('button', { name: 'Change the number' }))
  const field = screen.getByRole('textbox', { name: 'Next version' })
  fireEvent.change(field, { target: { value: 'v7' } })
  fireEvent.blur(field)
  expect(findProject(id)?.version).toBe(7)
})
