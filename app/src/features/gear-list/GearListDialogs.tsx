/*
 * Shows the dialogs of the gear list according to fields of the view store: a field such as
 * dialogIds or labelling is set, the matching dialog mounts, and its close handler resets that
 * field. The dialogs load on demand inside one wrapper, which can also close all of them at once.
 * The question before ungrouping a set stands outside that wrapper, because it is an ordinary
 * confirm dialog with nothing to load.
 */
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { useWaitingSet } from './adding/useWaitingSet'
import { findCategory } from './findRows'
import { useGearList, useGearListView, useHolder } from './gearListView'

// Each carries a library or device access that nobody needs before.
const EditItemModal = lazyWithRetry(() => import('./item/EditItemModal'), {
  componentName: 'EditItemModal',
})
const ScanDialog = lazyWithRetry(() => import('./adding/ScanDialog'), { componentName: 'ScanDialog' })
const OwnGearDialog = lazyWithRetry(() => import('./adding/OwnGearDialog'), {
  componentName: 'OwnGearDialog',
})
const CategoryLabels = lazyWithRetry(() => import('./categories/CategoryLabels'), {
  componentName: 'CategoryLabels',
})

const AskForGearDialog = lazyWithRetry(() => import('@/shared/components/gear-requests/AskForGearDialog'), {
  componentName: 'AskForGearDialog',
})
const GearRequestDialog = lazyWithRetry(() => import('@/shared/components/gear-requests/GearRequestDialog'), {
  componentName: 'GearRequestDialog',
})

/** The dialogs that rows and headers ask for. */
export function GearListDialogs() {
  const { holder, view } = useGearList()
  // One field carries two shapes: with an ownerId it opens the dialog for asking, with a requestId
  // the one for a request. The rest of the object is spread into the dialog as props.
  const request = useGearListView((state) => state.request)
  const dialogIds = useGearListView((state) => state.dialogIds)
  const scanningFor = useGearListView((state) => state.scanningFor)
  const choosingFor = useGearListView((state) => state.choosingFor)
  const labelling = useGearListView((state) => state.labelling)
  const waiting = useWaitingSet()
  usePreload(EditItemModal)
  // Has to name each field that opens a dialog below, as closeAll has to reset each. A field left
  // out here would never mount its dialog, and one left out there would keep the wrapper open.
  const isOpen = dialogIds.length > 0 || scanningFor || choosingFor || labelling || request
  const closeAll = () =>
    view.setState({ dialogIds: [], scanningFor: null, choosingFor: null, labelling: null, request: null })
  return (
    <>
      {isOpen && (
        <DialogOnDemand onClose={closeAll}>
          {dialogIds.length > 0 && (
            <EditItemModal itemIds={dialogIds} onClose={() => view.setState({ dialogIds: [] })} />
          )}
          {scanningFor && (
            <ScanDialog
              categoryId={scanningFor}
              scannedSetId={waiting.id}
              onClose={() => {
                // The waiting set was handed to this scan by its id, so it is dropped together
                // with the dialog.
                if (waiting.id) waiting.forget()
                view.setState({ scanningFor: null })
              }}
            />
          )}
          {choosingFor && (
            <OwnGearDialog categoryId={choosingFor} onClose={() => view.setState({ choosingFor: null })} />
          )}
          {labelling && (
            <CategoryLabels categoryIds={labelling} onClose={() => view.setState({ labelling: null })} />
          )}
          {request && 'ownerId' in request && (
            <AskForGearDialog
              projectId={holder.id}
              {...request}
              onClose={() => view.setState({ request: null })}
            />
          )}
          {request && 'requestId' in request && (
            <GearRequestDialog {...request} onClose={() => view.setState({ request: null })} />
          )}
        </DialogOnDemand>
      )}
      <UngroupQuestion />
    </>
  )
}

function UngroupQuestion() {
  const { t } = useTranslation()
  const { view, actions } = useGearList()
  const pending = useGearListView((state) => state.ungrouping)
  // The rows carry the name of their set, so the first row with that set id in the category
  // supplies it. Without a pending question nothing is looked up.
  const name = useHolder(
    (project) =>
      pending &&
      findCategory(project, pending.categoryId)?.items.find(({ _gearSetId }) => _gearSetId === pending.setId)
        ?._gearSetName,
  )
  // This return has to stay below the hooks, which must run in the same order on each render.
  if (!pending) return null
  const close = () => view.setState({ ungrouping: null })
  return (
    <ConfirmDialog
      isOpen
      title={t('gearList.set.ungroupTitle', 'Ungroup {name}?', { name })}
      message={t('gearList.set.ungroupText', 'Its items stay on the list as single rows.')}
      confirmText={t('gearList.set.ungroup', 'Ungroup set')}
      onCancel={close}
      onConfirm={() => {
        actions.ungroupGearSet(pending)
        close()
      }}
    />
  )
}
