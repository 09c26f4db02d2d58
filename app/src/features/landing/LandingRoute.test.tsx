import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import type { Translate } from '@/i18n'
import english from '@/i18n/en/landing.json'
import { type FeatureItem, featureGroups } from './featureGroups'
import { LandingFeatureTile } from './LandingFeatureTile'

test('the dictionary says of each group what the page says', () => {
  const texts = featureGroups.map(({ id, items, ...group }) => [
    id,
    { ...group, items: Object.fromEntries(items.map(({ id, title, desc }) => [id, { title, desc }])) },
  ])
  expect(english.groups).toEqual(Object.fromEntries(texts))
})

test('a tile leads somewhere only if it has a route, and late ones appear together', () => {
  const t: Translate = (key) => key
  const [plain, linked] = ['fit', 'calculator'].map((name) =>
    featureGroups[0]?.items.find(({ id }) => id === name),
  ) as [FeatureItem, FeatureItem]
  render(
    <MemoryRouter>
      <LandingFeatureTile groupId="power" item={plain} index={9} t={t} />
      <LandingFeatureTile groupId="power" item={linked} index={1} t={t} />
    </MemoryRouter>,
  )
  const tile = screen.getByText('landing.groups.power.items.fit.title').closest('.landing-tile')
  expect(tile).toHaveStyle({ '--landing-tile-i': '6' })
  expect(screen.getAllByRole('link')).toHaveLength(1)
  expect(screen.getByRole('link')).toHaveAttribute('href', '/tools/power-calculator')
})
