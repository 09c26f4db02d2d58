import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addContact, mergeContacts } from '@/core/contacts'
import { createProject, findProject } from '@/core/projects'
import type { Project } from '@/types'
import { DuplicateNotice } from './DuplicateNotice'

it('finds somebody twice whom a device without a network has added by a contact that went into theirs', async () => {
  const [stays, goes] = ['Ida Falk', 'Ida F.'].map((name) => addContact({ name }).id) as [string, string]
  await mergeContacts({ ops: [{ survivorId: stays, sourceIds: [goes] }], idMap: new Map([[goes, stays]]) })
  const { id } = createProject({
    crew: [
      { id: '1', contactId: stays, name: 'Ida Falk' },
      { id: '2', contactId: goes, name: 'Ida F.' },
    ],
    budget: { crew: 9, crew_1: 100, crew_2: 50 },
    billingActuals: { crew_2: 40 },
  })
  render(<DuplicateNotice project={findProject(id) as Project} />)
  await userEvent.click(screen.getByRole('button', { name: 'Merge' }))
  expect(findProject(id)).toMatchObject({
    crew: [{ id: '1', name: 'Ida Falk' }],
    // What their gear costs.
    budget: { crew: 9, crew_1: 150 },
    billingActuals: { crew_1: 40 },
  })
})
