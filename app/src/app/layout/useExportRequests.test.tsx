import { act, render } from '@testing-library/react'
import { lazy, Suspense } from 'react'
import { expect, test, vi } from 'vitest'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { eventBus } from '@/shared/services/eventBus'
import { useExportRequests } from './useExportRequests'

const exportGearList = vi.fn()
const exportScript = vi.fn()

function ScriptPage() {
  usePageAction('paper', { label: 'Export script', run: exportScript })
  return null
}

let arrive = (_module: { default: typeof ScriptPage }) => {}
const Script = lazy(() => new Promise<{ default: typeof ScriptPage }>((resolve) => (arrive = resolve)))

function Frame() {
  useExportRequests()
  usePageAction('fallback', { label: 'Export gear list', run: exportGearList })
  return (
    <Suspense fallback={<PageSkeleton />}>
      <Script />
    </Suspense>
  )
}

test('who asks for a PDF while a page loads gets the paper of that page', async () => {
  render(<Frame />)
  act(() => eventBus.publish('project:export-pdf'))
  await act(async () => arrive({ default: ScriptPage }))
  expect(exportScript).toHaveBeenCalledOnce()
  expect(exportGearList).not.toHaveBeenCalled()
})
