/*
 * Checks which tabs a project shows, how choosing one changes that, and what the next project
 * takes over from earlier ones.
 */
import { expect, test } from 'vitest'
import type { Project } from '@/types'
import { chooseTab, isTabChosen, tabsOfNext } from './projectTabs'

/**
 * 'a-later-one' is not among the former tabs, so it stays away until `addedTabs` names it; the
 * others show until `hiddenTabs` does.
 */
const tabs = ['general', 'camera-package', 'gear-list', 'crew', 'budget', 'a-later-one']
const chosenIn = (project: object) => tabs.filter((id) => isTabChosen(project, id))
const edited = (lastEdited: string, fields: object) => ({ lastEdited, ...fields }) as Project

test('a first project has three tabs, one from before keeps its own, and later tabs wait in both', () => {
  const first = tabsOfNext([])
  expect(chosenIn(first)).toEqual(['general', 'camera-package', 'gear-list'])
  const former = { hiddenTabs: ['crew'] }
  expect(chosenIn(former)).toEqual(['general', 'camera-package', 'gear-list', 'budget'])
  expect(chosenIn(chooseTab(former, 'a-later-one', true))).toContain('a-later-one')
  expect(chosenIn(chooseTab(chooseTab(first, 'crew', true), 'camera-package', false))).toEqual([
    'general',
    'gear-list',
    'crew',
  ])
})

test('the next project begins with the tabs of the one that was edited last', () => {
  // The project edited last is deleted and therefore passed over, so the tabs come from the one of
  // March, not January.
  const projects = [
    edited('2026-01-01', {}),
    edited('2026-03-01', chooseTab(chooseTab(tabsOfNext([]), 'crew', true), 'a-later-one', true)),
    edited('2026-04-01', { deletedAt: '2026-04-02' }),
  ]
  expect(chosenIn(tabsOfNext(projects))).toEqual([
    'general',
    'camera-package',
    'gear-list',
    'crew',
    'a-later-one',
  ])
})
