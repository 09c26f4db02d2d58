import { render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useCloudSyncConsent, useCurrentUid } from '@/data/auth'
import { appContexts } from '@/shared/contexts/appContexts'
import FactoryResetModalContainer from './FactoryResetModalContainer'

vi.mock('@/data/auth', async (load) => ({
  ...(await load<object>()),
  useCurrentUid: vi.fn(),
  useCloudSyncConsent: vi.fn(),
}))
afterEach(() => vi.restoreAllMocks())

it.each([
  ['mira', 'granted', false],
  ['mira', 'unknown', false], // without a network
  ['mira', 'withdrawn', true],
  [null, 'unknown', true],
] as const)('tells %s with consent %s whether the data goes for good', (uid, status, isForGood) => {
  vi.mocked(useCurrentUid).mockReturnValue(uid)
  vi.mocked(useCloudSyncConsent).mockReturnValue({ status } as never)
  const { modals: Modals, storageActions: Storage } = appContexts
  render(
    <Modals.Provider value={{ showFactoryResetModal: true } as never}>
      <Storage.Provider value={{ dataStats: {} } as never}>
        <FactoryResetModalContainer />
      </Storage.Provider>
    </Modals.Provider>,
  )
  expect(screen.queryByText(/for good/) !== null).toBe(isForGood)
})
