/*
 * Puts the device library page together: the list with its search, order, facets, details and bulk
 * actions, and two layers that open over it. useLibraryPage supplies the devices, the view and the
 * page state, from which the other hooks derive counts, owned units and columns. Details, bulk
 * actions, page actions and the empty list write to one dialog state, so one form at most is open.
 * A row drag is a state of its own and brings up the project drop area with the devices being
 * dragged.
 */
import { FileDown, HardDriveDownload, ListOrdered } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { setStockOverride } from '@/core/devices'
import { catalogRows, categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Notice, SeoHead } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { ListPage } from '@/shared/components/ListPage'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { deviceSearchOf, useOwnedDevices } from '@/shared/hooks/device/useLibraryDevices'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { useRowDrag } from '@/shared/hooks/ui/useRowDrag'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { CategoryFacets } from './components/CategoryFacets'
import { DeviceBulkActions } from './components/DeviceBulkActions'
import { type DeviceActions, DeviceDetail } from './components/DeviceDetail'
import type { LibraryDialog } from './components/LibraryDialogs'
import { LibrarySearch } from './components/LibrarySearch'
import { NothingFound } from './components/NothingFound'
import { OrderMenu } from './components/OrderMenu'
import { exportDevices } from './hooks/exportDevices'
import { useDeviceBulkActions } from './hooks/useDeviceBulkActions'
import { useDeviceColumns } from './hooks/useDeviceColumns'
import { useDeviceCounts } from './hooks/useDeviceCounts'
import { useLibraryPage } from './hooks/useLibraryPage'
import { wholeLibrary } from './logic/filterDevices'
import { copyOfDevice, newDevice } from './logic/ownDevices'
import './DeviceLibraryRoute.css'

// The forms load once somebody opens one: most visits do without.
const LibraryDialogs = lazyWithRetry(() => import('./components/LibraryDialogs'), {
  componentName: 'LibraryDialogs',
})
/**
 * Rendered only while a row is dragged, so its code stays out of the first load of the page.
 */
const ProjectDropArea = lazyWithRetry(() => import('./components/ProjectDropArea'), {
  componentName: 'ProjectDropArea',
})

export default function DeviceLibraryRoute() {
  const { t } = useTranslation()
  const { page, devices, isLoading, view, setView, sorting, favorites } = useLibraryPage()
  const { counts, ownDevices, isCatalogMissing, summary } = useDeviceCounts(
    devices,
    favorites.favoriteIds,
    isLoading,
  )
  const { byDevice } = useOwnedDevices(devices)
  const { deviceCatalog } = useDeviceContext()
  // Stays undefined until the catalog is there. The memo keeps the rows from being built again on
  // each render, which would also give rowOf a new identity.
  const rows = useMemo(() => (deviceCatalog ? catalogRows(deviceCatalog) : undefined), [deviceCatalog])
  // Gives undefined while the catalog is missing and for an id without a catalog row. Columns and
  // details both have to cope with that.
  const rowOf = useCallback((id: string) => rows?.get(id)?.row, [rows])
  // A device without an entry in byDevice counts as 0 units, so the columns get a number for any
  // id.
  const unitsOwned = useCallback((id: string) => byDevice.get(id)?.units ?? 0, [byDevice])
  // ownsDevices is about the list as a whole: a single owned device among them makes it true for
  // the columns.
  const columns = useDeviceColumns({ favorites, rowOf, unitsOwned, ownsDevices: byDevice.size > 0 })
  const { handleBulkDelete } = useDeviceBulkActions()
  // Holds which form is open together with the devices it works on; null means none. Setting
  // another type replaces the open form instead of stacking a second one on it.
  const [dialog, setDialog] = useState<LibraryDialog | null>(null)
  usePreload(LibraryDialogs)
  const { drag, endDrag, handlePointerDown } = useRowDrag(page.selectedIds)
  // Turns the dragged ids back into devices, in the order of the library and not in that of the
  // ids. Ids that are no longer in the library drop out.
  const dragged = useMemo(() => {
    // Without a drag this is new Set(undefined), an empty set, so the filter below gives an empty
    // list and needs no case of its own.
    const ids = new Set(drag?.ids)
    return devices.filter(({ id }) => ids.has(id))
  }, [devices, drag])

  const actions: DeviceActions = {
    // The button that was pressed goes with the old details: the new ones take its focus.
    open: (id) => page.open(id, { byKey: true }),
    // Also handed to the bulk actions and to the drop area as the way to another project, so all
    // of them end in the same dialog.
    addToProject: (chosen) => setDialog({ type: 'add', devices: chosen }),
    edit: (device) => setDialog({ type: 'edit', device, isNew: false }),
    // The copy goes into the form as a new device, the same way as one that create starts from
    // nothing. An edit differs only in isNew being false.
    duplicate: (source) => setDialog({ type: 'edit', device: copyOfDevice(source, t), isNew: true }),
    merge: (device) => setDialog({ type: 'merge', device }),
    remove: ({ id }) => {
      // One device takes the same path as a bulk delete, as a list with a single id.
      handleBulkDelete([id])
      // The details show the device that was just removed, so they close with it.
      page.close()
    },
    reset: ({ id, name }) => {
      // null stands for having no override. The details stay open, unlike after a removal, because
      // the device is still in the library.
      setStockOverride(id, null)
      showToast({ message: t('library.resetDone', '{name} is as in the catalog again', { name }) })
    },
  }
  // The new device starts in the category and subcategory on view. The name is spread in last, so
  // it wins over whatever newDevice sets: a search for " cage " that finds nothing opens the form
  // with "cage" as the name.
  const create = (name: string) =>
    setDialog({ type: 'edit', device: { ...newDevice(view.category, view.subcategory), name }, isNew: true })

  return (
    <>
      <SeoHead title={t('library.title', 'Device Library')} />
      <ListPage
        tour="device-library"
        page={page}
        className="device-library"
        title={t('library.title', 'Device Library')}
        subtitle={summary}
        columns={columns}
        nameOf={({ name }) => name}
        isLoading={isLoading}
        searchOnTop
        overview={
          isCatalogMissing &&
          devices.length > 0 && (
            <Notice className="m-3" title={t('library.empty.title', 'The catalog is not here yet')}>
              {t('library.empty.offline', 'It loads when you are online. Your own devices work without it.')}
            </Notice>
          )
        }
        search={
          <LibrarySearch
            page={page}
            category={view.category && categoryLabel(t, view.subcategory || view.category)}
          />
        }
        order={
          <OrderMenu
            sortBy={sorting.sortBy}
            sortOrder={sorting.sortOrder}
            hasOwnOrder={view.favoritesOnly && favorites.hasOwnOrder}
            onToggle={sorting.handleSortToggle}
          />
        }
        create={{ label: t('library.newDevice', 'New device'), onSelect: create }}
        actions={[
          view.favoritesOnly &&
            favorites.favoriteIds.size > 1 && {
              label: t('library.sortFavorites', 'Sort favorites'),
              icon: ListOrdered,
              isButton: true,
              // Offered only in the favorites view and from two favorites on, since a single one
              // has no order to change.
              onSelect: () => setDialog({ type: 'order' }),
            },
          {
            label: t('library.import.title', 'Import CSV'),
            icon: HardDriveDownload,
            isButton: true,
            onSelect: () => setDialog({ type: 'import' }),
          },
          {
            label: t('library.export', 'Export custom devices'),
            icon: FileDown,
            disabledReason: ownDevices.length
              ? undefined
              : t('library.noOwn', 'You have no custom devices yet.'),
            onSelect: () => void exportDevices(ownDevices, t),
          },
        ]}
        facets={<CategoryFacets devices={devices} view={view} onChange={setView} counts={counts} />}
        onRowsPointerDown={handlePointerDown}
        detail={(device) => (
          <DeviceDetail
            key={device.id}
            device={device}
            row={rowOf(device.id)}
            owned={byDevice.get(device.id)}
            isFavorite={favorites.isFavorite}
            onToggleFavorite={favorites.toggleFavorite}
            actions={actions}
            onClose={page.close}
          />
        )}
        bulk={(selected) => (
          <DeviceBulkActions
            selected={selected}
            onDone={() => page.setSelecting(false)}
            onAddToProject={actions.addToProject}
            onAddToOwned={(chosen) => setDialog({ type: 'own', devices: chosen })}
            onCompare={(chosen) => setDialog({ type: 'compare', devices: chosen })}
          />
        )}
        empty={
          <NothingFound
            query={page.query}
            foundCount={page.query.trim() ? deviceSearchOf(devices).find(page.query).length : 0}
            view={view}
            isCatalogMissing={isCatalogMissing}
            onShowAll={() => setView(wholeLibrary)}
            onCreate={() => create(page.query.trim())}
          />
        }
      >
        {drag && (
          <DialogOnDemand onClose={endDrag}>
            <ProjectDropArea
              drag={drag}
              devices={dragged}
              onEnd={(isDropped) => {
                // Runs whether the drag ended in a drop or not; without it the drop area would
                // stay open. The next line can still read drag, because this closure keeps the
                // value it was rendered with.
                endDrag()
                // Selecting ends only when the drop took selected rows along. With a and b
                // selected, dropping both ends it, while dropping c alone leaves a and b selected
                // for what comes next.
                if (isDropped && drag.ids.some((id) => page.selectedIds.has(id))) page.setSelecting(false)
              }}
              onOther={() => actions.addToProject(dragged)}
            />
          </DialogOnDemand>
        )}
        {dialog && (
          <DialogOnDemand onClose={() => setDialog(null)}>
            <LibraryDialogs
              dialog={dialog}
              onShow={({ id }) => page.reveal(id)}
              onClose={() => setDialog(null)}
            />
          </DialogOnDemand>
        )}
      </ListPage>
    </>
  )
}
