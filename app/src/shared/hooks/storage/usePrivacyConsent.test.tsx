import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { usePrivacyConsent } from './usePrivacyConsent'

test('an answer about consent holds at once wherever it is shown', () => {
  const one = renderHook(usePrivacyConsent)
  const other = renderHook(usePrivacyConsent)
  expect([other.result.current.hasConsent, other.result.current.hasDeclined]).toEqual([false, false])
  act(() => one.result.current.setConsent('declined'))
  expect(other.result.current.hasDeclined).toBe(true)
  expect(renderHook(usePrivacyConsent).result.current.hasDeclined).toBe(true)
})
