/*
 * Holds the tape colours in code against the design tokens, and checks how a preference changes
 * them.
 */
import { expect, it } from 'vitest'
import tokens from '@/tokens.css?raw'
import { cameraColor, cameraTapes } from './cameraColors'

it('prints the same tapes as the screen shows', () => {
  // The tokens hold decimal channels, so each is turned into two hex digits before comparing.
  const onScreen = [...tokens.matchAll(/--v2-camera-[a-h]: (\d+) (\d+) (\d+);/g)].map(
    ([, ...channels]) =>
      `#${channels.map((channel) => Number(channel).toString(16).padStart(2, '0')).join('')}`,
  )
  // Order counts too: the stylesheet has to declare the tokens from a to h.
  expect(cameraTapes.map(({ color }) => color)).toEqual(onScreen)
})

// Index 8 wraps to 0, and "#ff0" loses 3% per step until white reaches 4.5:1.
it.each([
  ['the tape of its letter', 1, undefined, '#0475c1'],
  ['the first tape again after the eighth', 8, undefined, '#e30025'],
  ['a chosen tape', 0, { A: 'teal' }, '#097e7e'],
  ['an own colour that is dark enough', 2, { C: '#336699' }, '#336699'],
  ['a pale colour, darkened until its white letter can be read', 0, ['#ff0'], '#777700'],
  ['its own tape where the choice is no colour', 0, { A: 'url(x)' }, '#e30025'],
])('gives a camera %s', (_, index, preference, color) => {
  expect(cameraColor(index, preference).color).toBe(color)
})
