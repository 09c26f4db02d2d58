import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { type QuoteActions, useQuoteActionDialogs } from './useQuoteActionDialogs'

it('keeps a dialog open while its action runs or has failed, and goes on after it', async () => {
  const navigate = vi.fn()
  const actions: QuoteActions = {
    isPending: true,
    send: async () => ({ ok: true }),
    storno: async () => ({ ok: false, error: { message: 'Quote already cancelled' } }),
    convertToInvoice: async () => ({ ok: true, redirectTo: '/invoice' }),
  }
  const { result } = renderHook(() => useQuoteActionDialogs<'storno' | 'invoice'>(actions, navigate))
  act(() => result.current.openAction('storno'))
  act(() => result.current.closeAction())
  expect(result.current.pendingAction).toBe('storno')
  await act(() => result.current.confirmStorno())
  expect(result.current).toMatchObject({ pendingAction: 'storno', errorMessage: 'Quote already cancelled' })
  await act(() => result.current.confirmConvertInvoice())
  expect(result.current).toMatchObject({ pendingAction: null, errorMessage: null })
  expect(navigate).toHaveBeenCalledWith('/invoice')
})
