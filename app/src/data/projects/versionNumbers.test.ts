import { expect, it } from 'vitest'
import { renumberVersionHistory } from '@/data/normalizers'
import type { Project } from '@/types'
import { withKeptVersion } from './projectVersions'
import { faultOfVersion, withNextVersion } from './versionNumbers'

const numbersOf = ({ versionHistory = [], version }: Project) => [
  ...versionHistory.map((entry) => entry.version),
  version,
]

it('goes on from a number that was set by hand, also after the next start', () => {
  let project: Project = { id: 'p', name: '', version: 1, categories: [], temporaryGear: [] }
  project = withKeptVersion(project)
  expect(faultOfVersion(project, 1)).toBe('taken')
  project = renumberVersionHistory(withNextVersion(project, 7))
  expect(numbersOf(project)).toEqual([1, 7])
  project = renumberVersionHistory(withKeptVersion(withKeptVersion(project)))
  expect(numbersOf(project)).toEqual([1, 7, 8, 9])
  // Back to numbers that were left out: none of those that are kept is lost.
  project = withKeptVersion(withNextVersion(project, 6))
  expect(numbersOf(project)).toEqual([1, 7, 8, 6, 9])
  expect(numbersOf(renumberVersionHistory(project))).toEqual([1, 7, 8, 6, 9])
})

it('counts versions that drifted anew', () => {
  const drifted = {
    id: 'p',
    version: 12,
    versionHistory: [{ id: 'v4', version: 4, createdAt: '2026-01-01' }],
  }
  expect(numbersOf(renumberVersionHistory(drifted as Project))).toEqual([1, 2])
})
