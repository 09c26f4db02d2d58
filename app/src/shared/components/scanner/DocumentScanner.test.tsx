import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { DocumentScanner } from './DocumentScanner'

vi.mock('@/data/scanner', async (load) => ({
  ...(await load<typeof import('@/data/scanner')>()),
  startPaperFinder: () => new Promise(() => {}),
}))

it('asks for the camera, but not while it works on pictures that were chosen', async () => {
  const scanner = (isBusy: boolean) => (
    <DocumentScanner title="Scan" isBusy={isBusy} onShot={() => {}} onFiles={() => {}} onClose={() => {}} />
  )
  const { rerender } = render(scanner(false))
  expect(await screen.findByText('Camera access needed')).toBeVisible()
  rerender(scanner(true))
  expect(screen.queryByText('Camera access needed')).toBeNull()
  expect(screen.getByText('Cutting out the paper')).toBeVisible()
})
