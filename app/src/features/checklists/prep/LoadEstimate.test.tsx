import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { setLocale } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import { LoadEstimate } from './LoadEstimate'

it('counts half a unit in the language of the page', async () => {
  await setLocale('de')
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const cable = { id: 'cable', name: 'Cable', quantity: 2.5 }
  updateProject(id, (project) => ({ ...project, categories: [{ id: 'c', name: 'Power', items: [cable] }] }))
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
      <LoadEstimate projectId={id} />
    </appContexts.devices>,
  )
  expect(await screen.findByText(/2,5 Teile ohne Gewicht/)).toBeDefined()
})
