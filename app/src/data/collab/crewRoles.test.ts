import { expect, it } from 'vitest'
import { rankMatches } from '@/shared/utils/searchUtils'
import { allNamesOfRole, roleInAllWords, rolesToOffer, roleToDepartment } from '.'

it.each([
  ['B-Cam operator', 'camera'],
  ['Crane operator', 'grip'],
  ['Moving light operator', 'light'],
  ['Vision mixer', 'camera'],
  ['Sound mixer', 'sound'],
  ['UPM', 'production'],
])('counts "%s" among %s', (role, department) => expect(roleToDepartment(role)).toBe(department))

it.each([
  ['en', 'focus puller', '1st AC'],
  ['en', 'upm', 'Production manager'],
  ['de', 'cinematographer', 'Kamera (DoP)'],
] as const)('offers the role that people mean in %s by "%s"', (locale, typed, role) =>
  expect(rankMatches(rolesToOffer(locale), typed, allNamesOfRole)[0]).toBe(role),
)

it('finds whoever is called otherwise, but takes nobody for one of two', () => {
  expect(roleInAllWords('Focus puller')).toContain('1. Kameraassistenz')
  expect(roleInAllWords('Kameraassistent')).toBe('Kameraassistent')
  expect(roleInAllWords('Oberbeleuchterin')).toContain('Gaffer')
  expect(roleInAllWords('Regisseur:in')).toContain('Director')
  expect(roleInAllWords('Tonmeisterin')).toContain('Sound mixer')
  expect(roleInAllWords('1. Kameraassistentin')).toContain('Focus puller')
  expect(roleInAllWords('Aufnahmeleiterin')).toBe('Aufnahmeleiterin')
})
