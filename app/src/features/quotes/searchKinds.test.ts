import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { translate as t } from '@/i18n'
import { searchKinds } from './searchKinds'

it('names the project of a quote as it is called by now, and as it was once it is gone', () => {
  const { id: projectId } = addRecord(projects, { name: 'Sturmtief', categories: [], temporaryGear: [] })
  const [{ toResult } = expect.fail()] = searchKinds
  const customerSnapshot = { projectNameAtCreation: 'New project' }
  const placeOf = (id: string) =>
    toResult({ id: 'q', projectId: id, customerSnapshot }, { t, devices: [], deviceById: () => undefined })
      .place
  expect([placeOf(projectId), placeOf('gone')]).toEqual(['Sturmtief', 'New project'])
})
