/*
 * Calls the hook's function with names and reads the toasts from their store.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { toastStore } from '@/shared/services/showToast'
import { useUnprintableNames } from './useUnprintableNames'

it('names what an exported paper has no letters for, each once', () => {
  const tell = renderHook(useUnprintableNames).result.current
  tell(['Velden 35', 'Großmutters Łódź'])
  expect(toastStore.getState()).toEqual([])
  // Two different names stay below the limit of three, so no `…` follows them.
  tell(['Velden 35', 'كاميرا', 'كاميرا', '镜头'])
  expect(toastStore.getState().map(({ message }) => message)).toEqual([
    'The paper has no letters for كاميرا, 镜头. Write it in Latin letters.',
  ])
})
