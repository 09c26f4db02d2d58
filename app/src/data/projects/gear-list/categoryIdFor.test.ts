/*
 * Checks that category ids depend on project, department and name, that an id in use is not given
 * again, and that generated gear gets the same id as a category begun by hand.
 */
import { expect, it } from 'vitest'
import { regeneratePackageGear } from '../cameras/cameraPackageGearSync'
import { categoryIdFor } from './categoryIdFor'

it('gives a category that two devices begin one id, and none that a renamed one has', () => {
  const lenses = { name: 'Lenses', department: 'camera' as const }
  const id = categoryIdFor({ id: 'p' }, lenses)
  // Case, outer spaces and a missing department make no difference: both seeds are
  // "p/camera/lenses".
  expect(categoryIdFor({ id: 'p', categories: [] }, { name: 'lenses ' })).toBe(id)
  expect(categoryIdFor({ id: 'other' }, lenses)).not.toBe(id)
  // The renamed category still holds the id made from "Lenses", so a new one needs another.
  const renamed = { id, name: 'Primes', items: [] }
  expect(categoryIdFor({ id: 'p', categories: [renamed] }, lenses)).not.toBe(id)
})

it('gives the category of a lens the id that it has where somebody begins it by hand', () => {
  const lenses = { selectedLenses: [{ name: '50mm' }] }
  const project = { id: 'p', name: '', categories: [], temporaryGear: [], projectRequirements: { lenses } }
  const [category] = regeneratePackageGear({ project }).categories
  expect(category).toMatchObject({ name: 'Lenses', id: categoryIdFor({ id: 'p' }, { name: 'Lenses' }) })
})
