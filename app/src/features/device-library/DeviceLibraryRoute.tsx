import './library.css'
import { Suspense, useMemo, useState } from 'react'
import { setStockOverride } from '@/core/devices'
import { categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { SeoHead, Skeleton } from '@/shared/components'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { CategoryFacets } from './components/CategoryFacets'
import { DeviceBulkBar } from './components/DeviceBulkBar'
import type { DeviceActions } from './components/DeviceDetail'
import { DeviceList } from './components/DeviceList'
import { DevicePanel } from './components/DevicePanel'
import type { LibraryDialog } from './components/LibraryDialogs'
import { LibraryHead } from './components/LibraryHead'
import { LibrarySearch } from './components/LibrarySearch'
import { LibraryListContext } from './components/libraryContext'
import { NothingFound } from './components/NothingFound'
import { SortMenu } from './components/SortMenu'
import { useDeviceBulkActions } from './hooks/useDeviceBulkActions'
import { useDeviceLibrary } from './hooks/useDeviceLibrary'
import { useFacets } from './hooks/useFacets'
import { wholeLibrary } from './logic/filterDevices'
import { copyOfDevice, newDevice } from './logic/ownDevices'

// Forms that most visits do without.
const LibraryDialogs = lazyWithRetry(() => import('./components/LibraryDialogs'), {
  componentName: 'LibraryDialogs',
})

export default function DeviceLibraryRoute() {
  const { t } = useTranslation()
  const library = useDeviceLibrary()
  const { devices, filteredDevices, view, query, device, list, selection, favorites } = library
  const facets = useFacets(devices)
  const bulk = useDeviceBulkActions(filteredDevices)
  const [dialog, setDialog] = useState<LibraryDialog | null>(null)
  usePreload(LibraryDialogs)
  const ownDevices = useMemo(() => devices.filter(({ isStock }) => !isStock), [devices])
  const counts = {
    all: devices.length,
    favorites: devices.filter(({ id }) => favorites.isFavorite(id)).length,
    own: ownDevices.length,
  }

  const actions: DeviceActions = {
    addToProject: (chosen) => setDialog({ type: 'add', devices: chosen }),
    edit: (edited) => setDialog({ type: 'edit', device: edited, isNew: false }),
    duplicate: (source) => {
      const copy = copyOfDevice(source, t('library.copyName', '{name} (copy)', { name: source.name }))
      setDialog({ type: 'edit', device: copy, isNew: true })
    },
    merge: (merged) => setDialog({ type: 'merge', device: merged }),
    remove: (removed) => {
      bulk.handleBulkDelete([removed.id])
      library.close()
    },
    reset: ({ id, name }) => {
      setStockOverride(id, null)
      showToast({ message: t('library.resetDone', '{name} is as in the catalog again', { name }) })
    },
  }
  const create = (name = '') =>
    setDialog({ type: 'edit', device: { ...newDevice(view.category, view.subcategory), name }, isNew: true })
  const stopSelecting = () => {
    selection.clearSelection()
    library.setIsSelecting(false)
  }

  return (
    <div
      className="device-library"
      data-selecting={library.isSelecting || selection.selectedIds.length > 0 || undefined}
      data-owns={library.ownsDevices || undefined}
    >
      <SeoHead title={t('library.title', 'Device Library')} />
      <LibraryHead
        deviceCount={devices.length}
        ownDevices={ownDevices}
        isSelecting={library.isSelecting}
        onSelect={(isSelecting) => (isSelecting ? library.setIsSelecting(true) : stopSelecting())}
        onImport={() => setDialog({ type: 'import' })}
        onCreate={() => create()}
      />
      <div className="columns">
        <CategoryFacets facets={facets} view={view} onChange={library.setView} counts={counts} />
        <div className="list ui-card">
          <div className="tools">
            <LibrarySearch
              value={query}
              onChange={library.setQuery}
              category={view.category && categoryLabel(t, view.subcategory || view.category)}
            />
            <SortMenu {...library.sorting} onToggle={library.sorting.handleSortToggle} />
          </div>
          <div className="rows">
            {filteredDevices.length > 0 ? (
              <LibraryListContext value={list}>
                <DeviceList
                  ref={library.rowList}
                  devices={filteredDevices}
                  currentId={library.deviceId}
                  selectedIds={selection.selectedIdSet}
                  onOpen={library.open}
                  onSelect={selection.toggleSelection}
                />
              </LibraryListContext>
            ) : library.isLoading ? (
              <Skeleton className="m-4" lines={12} />
            ) : (
              <NothingFound
                query={query}
                foundCount={library.foundCount}
                view={view}
                onShowAll={() => library.setView(wholeLibrary)}
                onCreate={() => create(query.trim())}
              />
            )}
          </div>
        </div>
        {library.deviceId !== undefined && (
          <DevicePanel
            device={device}
            isLoading={library.isLoading}
            takesFocus={library.isByKey}
            row={list.rowOf(library.deviceId)}
            unitsOwned={list.unitsOwned(library.deviceId)}
            isFavorite={favorites.isFavorite}
            onToggleFavorite={favorites.toggleFavorite}
            actions={actions}
            onClose={library.close}
          />
        )}
      </div>
      <DeviceBulkBar
        devices={filteredDevices}
        selectedIds={selection.selectedIds}
        onClear={stopSelecting}
        onAddToProject={actions.addToProject}
        onCompare={(chosen) => setDialog({ type: 'compare', devices: chosen })}
      />
      {dialog && (
        <Suspense fallback={null}>
          <LibraryDialogs
            dialog={dialog}
            onShow={({ id }) => library.reveal(id)}
            onClose={() => setDialog(null)}
          />
        </Suspense>
      )}
    </div>
  )
}
