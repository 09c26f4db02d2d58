/*
 * Renders the empty state for several camera packages and compares its heading. The generation
 * comes from the real factory rules and a small catalog, so the cases also cover how the trace of
 * the rules leads to a title.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { generateGear, getFactoryRules } from '@/data/auto-gear'
import { NothingToAdd } from './NothingToAdd'

const deviceCatalog = {
  cameras: { Body: { videoOutputs: [{ type: 'SDI' }] } },
  batteries: { Brick: { mount_type: 'V-Mount' } },
  accessories: { chargers: { Single: { mount: 'V-Mount', slots: 1 } } },
}

// 'Unknown' is in no catalog. As a monitor it still makes a rule produce gear, as a battery it
// does not: there is no mount to find a charger by. 'Brick' has one, so its charger counts
// although no monitor is chosen.
it.each([
  [{}, 'Choose a camera first'],
  [{ camera: 'Body' }, 'Choose a battery and a monitor next'],
  [{ camera: 'Body', monitor: 'Unknown' }, 'Nothing is missing'],
  [{ camera: 'Body', battery: 'Unknown' }, 'Choose a monitor next'],
  [{ camera: 'Body', battery: 'Brick' }, 'Nothing is missing'],
])('says for %j: %s', (choice, title) => {
  const project = {
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [],
    settings: { cameraPackages: [{ id: 'a', ...choice }] },
  }
  const generation = generateGear({ project, rules: getFactoryRules(), deviceCatalog })
  render(<NothingToAdd {...{ project, generation }} />, { wrapper: MemoryRouter })
  expect(screen.getByRole('heading')).toHaveTextContent(title)
})
