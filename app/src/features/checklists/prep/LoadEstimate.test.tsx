/*
 * Renders LoadEstimate for projects created in the store, with an empty stock library. One test
 * covers how a fractional count is written, the other the way from the estimate through the dialog
 * for missing weights and back into the project.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, findProject, updateProject } from '@/core/projects'
import { setLocale } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import { LoadEstimate } from './LoadEstimate'

it('counts half a unit in the language of the page', async () => {
  await setLocale('de')
  const { id } = createProject({ name: 'Kaltes Ufer' })
  // Without weight_kg all 2.5 units count as unweighed, and German writes them as 2,5.
  const cable = { id: 'cable', name: 'Cable', quantity: 2.5 }
  updateProject(id, (project) => ({ ...project, categories: [{ id: 'c', name: 'Power', items: [cable] }] }))
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
      <LoadEstimate projectId={id} />
    </appContexts.devices>,
  )
  // The component takes the project through useAfterFrame, so the text is awaited instead of read
  // at once.
  expect(await screen.findByText(/2,5 Teile ohne Gewicht/)).toBeDefined()
})

it('asks once what a thing weighs that stands in several rows', async () => {
  await setLocale('en')
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const category = (name: string, quantity: number, weight_kg?: number) => ({
    id: name,
    name,
    items: [{ id: `brick ${name}`, name: 'Brick', quantity, weight_kg }],
  })
  // Three rows share a name. Two of them lack a weight, so the dialog shows 6 + 3 = 9 units and
  // leaves out the 2 that have one.
  const categories = [category('Camera Batteries', 6), category('Spare', 2, 1), category('Monitoring', 3)]
  updateProject(id, (project) => ({ ...project, categories }))
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
      <LoadEstimate projectId={id} />
    </appContexts.devices>,
  )
  fireEvent.click(await screen.findByText('Add missing weights'))
  await screen.findByText('9× Brick')
  // getByRole throws when several fields match, so this line also proves that the thing is asked
  // for once.
  fireEvent.change(screen.getByRole('textbox', { name: 'Brick' }), { target: { value: '0.8' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  const weights = findProject(id)?.categories.map(({ items }) => items[0]?.weight_kg)
  // The one entry reaches both rows that lacked a weight; the row with 1 keeps its own.
  expect(weights).toEqual([0.8, 1, 0.8])
})
