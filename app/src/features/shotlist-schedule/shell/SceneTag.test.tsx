/*
 * Checks that scenes with equal numbers are told apart by their episode wherever they are named.
 * Two episodes each hold a scene 12, and SceneNumberScope with isOfEpisode false makes the
 * displayed numbers carry the episode. One test looks at adding and linking shots, the other at
 * the search and the notice about missing characters. Both fill the app state before rendering,
 * because the components and getScenes read from it.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getCharacters, getScenes } from '@/core/preproduction'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { CameraFields } from '../canvas/panel/CameraFields'
import type { PlanEditorState } from '../canvas/usePlanEditor'
import { CastFromScriptNotice } from '../characters/CastFromScriptNotice'
import { ShotComposer } from '../shots/AddShot'
import { SceneList } from './SceneSidebar'
import { SceneNumberScope } from './SceneTag'

const project_id = 'series'
/**
 * Episodes, scenes and sort order are all derived from these two numbers, so the expected labels
 * begin with 1/ or 2/.
 */
const numbers = [1, 2]
const episodes = numbers.map((number) => ({ id: `${number}`, project_id, number, name: '' }))
/** Each episode has a scene 12. */
const scenes = numbers.map((number) => ({
  id: `scene-${number}`,
  project_id,
  episode_id: `${number}`,
  scene_number: '12',
  heading: `INT. ROOM ${number} - DAY`,
  body_text: '<div>EBBA</div><div>Nine.</div>',
  sort_index: `a${number}`,
}))

it('says of which episode a scene is also where shots are added, or linked on a plan for both', () => {
  const shots = scenes.map(({ id, sort_index }) => ({
    id: `shot of ${id}`,
    project_id,
    scene_id: id,
    shot_number: '1',
    sort_index,
  }))
  // The records hold just the fields that the test needs, hence the cast.
  replaceAppState({ ...createEmptyState(), episodes, scenes, shots } as never)
  const camera = {
    id: 'camera',
    project_id,
    type: 'camera',
    properties: {},
    linked_shot_id: 'shot of scene-2',
  }
  // The plan belongs to both scenes, so a bare 12 in the label of a linked shot would fit either
  // of them.
  const plan = { id: 'plan', project_id, scene_ids: scenes.map(({ id }) => id) }
  render(
    <appContexts.devices value={{ deviceCatalog: {} } as DevicesSlice}>
      <SceneNumberScope projectId={project_id} isOfEpisode={false}>
        <ShotComposer projectId={project_id} scene={getScenes(project_id)[1] ?? null} />
        <CameraFields
          editor={{ plan, nodes: [], ppm: 50 } as unknown as PlanEditorState}
          node={camera as unknown as FloorPlanNode}
        />
      </SceneNumberScope>
    </appContexts.devices>,
  )
  // Episode 2, scene 12; the label of the linked shot adds shot number 1 after it.
  expect(screen.getByLabelText('Add a shot to 2/12')).toBeVisible()
  expect(screen.getByLabelText('Link Shot')).toHaveTextContent('2/12 / 1')
})

// Both scenes have EBBA in their text and no record linking her to them, so the notice has to name
// both.
it('finds scenes by the number that stands there, and names by it those that lack a character', async () => {
  const characters = [{ id: 'ebba', project_id, name: 'Ebba', sort_index: 'a' }]
  replaceAppState({ ...createEmptyState(), episodes, scenes, characters } as never)
  render(
    <MemoryRouter>
      <SceneNumberScope projectId={project_id} isOfEpisode={false}>
        <SceneList projectId={project_id} scenes={getScenes(project_id)} />
        <CastFromScriptNotice
          projectId={project_id}
          scenes={getScenes(project_id)}
          characters={getCharacters(project_id)}
        />
      </SceneNumberScope>
    </MemoryRouter>,
  )
  expect(screen.getByText(/Ebba \(/)).toHaveTextContent('Ebba (1/12, 2/12)')
  // The stored scene_number is "12" in both, so only a search in the displayed number can leave
  // one of them.
  await userEvent.type(screen.getByRole('searchbox'), '2/12')
  expect(screen.getByText('INT. ROOM 2 - DAY')).toBeVisible()
  // queryByText gives null for a missing element, where getByText would throw.
  expect(screen.queryByText('INT. ROOM 1 - DAY')).toBeNull()
})
