/*
 * Offers the gear list export as the page's fallback action and opens its dialog on demand. The
 * action sets the open state; the dialog's code is loaded apart from the page and asked for ahead
 * of the click.
 */
import { FileDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

/**
 * Made once at module level, so that it stays the same component type between renders.
 */
const ExportDialog = lazyWithRetry(() => import('./ExportDialog'), { componentName: 'ExportDialog' })

/** Where gear is chosen, and its list made. */
const tabsOfGear = ['camera-package', 'gear-list']

/** What a project's tabs export that have no paper of their own. */
export function GearListExport({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const tab = useActiveProjectTab()
  const [isOpen, setIsOpen] = useState(false)
  usePageAction('fallback', {
    label: t('workspace.export.title', 'Export gear list'),
    icon: FileDown,
    isDocked: tab !== undefined && tabsOfGear.includes(tab.id),
    run: () => setIsOpen(true),
  })
  usePreload(ExportDialog)
  // Closing unmounts the dialog, so the next opening starts with fresh choices, apart from those
  // it persists.
  if (!isOpen) return null
  return (
    <DialogOnDemand onClose={() => setIsOpen(false)}>
      <ExportDialog projectId={projectId} onClose={() => setIsOpen(false)} />
    </DialogOnDemand>
  )
}
