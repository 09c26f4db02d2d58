import { useStore } from 'zustand'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { tableImport } from '@/shared/services/tableImport'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ImportTableDialog = lazyWithRetry(() => import('./ImportTableDialog'), {
  componentName: 'ImportTableDialog',
})

/** Opens the import wherever on the project's page somebody asks for it. */
export function TableImportDialog({ projectId }: { projectId: string }) {
  const wanted = useStore(tableImport)
  if (wanted?.projectId !== projectId) return null
  const close = () => tableImport.setState(null, true)
  return (
    <DialogOnDemand onClose={close}>
      <ImportTableDialog {...wanted} onClose={close} />
    </DialogOnDemand>
  )
}
