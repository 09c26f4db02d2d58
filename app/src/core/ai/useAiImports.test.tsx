import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { listAiImports } from '@/data/ai/services/aiImportInbox'
import { consentMirror } from '@/data/auth'
import { actAs } from '@/data/auth/authState'
import { useAiImports } from './useAiImports'

vi.mock('@/data/ai/services/aiImportInbox')

it('shows what an assistant has read as soon as its person comes back from the chat', async () => {
  actAs({ uid: 'ada', email: '', displayName: '', fullName: '', photoURL: null })
  consentMirror.set({ uid: 'ada', status: 'granted' })
  const listed = vi.mocked(listAiImports).mockResolvedValue([])
  const { result } = renderHook(() => useAiImports('expenses'))
  await waitFor(() => expect(listed).toHaveBeenCalled())
  listed.mockResolvedValue([{ id: 'taxi', kind: 'receipt' }] as never)
  act(() => void window.dispatchEvent(new Event('focus')))
  await waitFor(() => expect(result.current.rows).toMatchObject([{ id: 'taxi' }]))
})
