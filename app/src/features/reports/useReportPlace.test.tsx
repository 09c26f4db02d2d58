import { renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { useReportPlace } from './useReportPlace'

it.each([
  ['a sole trader, for the years before the change', { hasShares: false, lastEuerYear: 2026 }, true],
  ['no sole trader without such years', { hasShares: false, lastEuerYear: null }, false],
  ['no GmbH that has taken over open bills from other books', { hasShares: true, lastEuerYear: 2026 }, false],
])('offers an EÜR beside a Bilanz to %s', (_, company, isOffered) => {
  const { result } = renderHook(() => useReportPlace({ isBilanz: true, vatLastYear: null, ...company }), {
    wrapper: MemoryRouter,
  })
  expect(result.current.reports.includes('euer')).toBe(isOffered)
})
