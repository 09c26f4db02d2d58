/*
 * Checks that a typed category is stored under its English name where its translation matches,
 * regardless of case, and otherwise as typed.
 */
import { expect, it } from 'vitest'
import names from '@/i18n/de/gearCategoryNames.json'
import { categoryNameToStore } from './categoryNames'

/**
 * Stands in for the translator: a key without a German text gives the fallback.
 */
const german = (key: string, text: string) =>
  (names as Record<string, string>)[key.replace('gearCategoryNames.', '')] ?? text

it.each([
  ['objektive', 'Lenses'],
  ['Kamera-Akkus', 'Camera Batteries'],
  ['Lenses', 'Lenses'],
  ['Makro', 'Makro'],
])('stores the category %s as %s', (typed, stored) => {
  expect(categoryNameToStore(german, typed)).toBe(stored)
})
