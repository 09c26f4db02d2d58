import { expect, it } from 'vitest'
import { redo, undo } from '@/core/records'
import { renumberVersionHistory } from '@/data/normalizers'
import { markProjectExported } from '@/data/projects'
import { createProject, findProject, updateProject } from '.'
import { keepVersion } from './versions'

it('leaves an exported list its number when the version before it is undone', () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const exportList = () =>
    updateProject(id, (project) => markProjectExported({ project, bumpVersion: true }), { skipHistory: true })
  /** As the next start finds them. */
  const numbers = () => {
    const project = findProject(id)
    const { versionHistory = [], version } = project ? renumberVersionHistory(project) : {}
    return [...versionHistory.map((entry) => entry.version).sort(), version]
  }
  keepVersion(id, 'Keep version')
  undo()
  expect(numbers()).toEqual([1])
  exportList()
  keepVersion(id, 'Keep version')
  exportList()
  expect(numbers()).toEqual([1, 2, 3, 4])
  undo()
  expect(numbers()).toEqual([1, 3, 4])
  redo()
  expect(numbers()).toEqual([1, 2, 3, 4])
})
