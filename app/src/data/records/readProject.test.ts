import { expect, it } from 'vitest'
import type { Project } from '@/types'
import readProject from './readers/projects'

const older = (fields: object): Project => ({
  id: 'p',
  name: 'Ufer',
  categories: [],
  temporaryGear: [],
  ...fields,
})
const camera = { camera: 'Alexa', battery: 'V150' }

it.each([
  ['beside its settings', { cameraPackage: camera }],
  ['in its settings', { settings: { cameraPackage: camera } }],
])('lists the single camera that an older project has %s, and not again once it was removed', (_, fields) => {
  const project = readProject(older(fields))
  expect(project.settings?.cameraPackages).toMatchObject([
    { ...camera, id: expect.any(String), letterIndex: 0 },
  ])
  const without = readProject({ ...project, settings: { ...project.settings, cameraPackages: [] } })
  expect(without).not.toHaveProperty('cameraPackage')
  expect(without.settings?.cameraPackages).toEqual([])
})
