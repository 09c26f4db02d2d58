import { memo, Suspense, useCallback, useDeferredValue, useMemo, useState } from 'react'
import { setStockOverride } from '@/core/devices'
import { categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { SeoHead, Skeleton } from '@/shared/components'
import { ListPage } from '@/shared/components/ListPage'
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
import { LibraryListContext, LibraryQueryContext } from './components/libraryContext'
import { NothingFound } from './components/NothingFound'
import { SortMenu } from './components/SortMenu'
import { useDeviceBulkActions } from './hooks/useDeviceBulkActions'
import { useDeviceDrag } from './hooks/useDeviceDrag'
import { useDeviceLibrary } from './hooks/useDeviceLibrary'
import { useFacets } from './hooks/useFacets'
import { wholeLibrary } from './logic/filterDevices'
import { copyOfDevice, newDevice } from './logic/ownDevices'

// Forms that most visits do without.
const LibraryDialogs = lazyWithRetry(() => import('./components/LibraryDialogs'), {
  componentName: 'LibraryDialogs',
})
const ProjectDropArea = lazyWithRetry(() => import('./components/ProjectDropArea'), {
  componentName: 'ProjectDropArea',
})

export default function DeviceLibraryRoute() {
  const [query, setQuery] = useState('')
  return (
    <LibraryQueryContext value={useMemo(() => ({ query, setQuery }), [query])}>
      <LibraryPage query={useDeferredValue(query)} setQuery={setQuery} />
    </LibraryQueryContext>
  )
}

interface LibraryPageProps {
  query: string
  setQuery: (query: string) => void
}

/** A keystroke draws it once, with what was found; until then only the field changes. */
const LibraryPage = memo(function LibraryPage({ query, setQuery }: LibraryPageProps) {
  const { t } = useTranslation()
  const library = useDeviceLibrary(query, setQuery)
  const { devices, filteredDevices, view, device, list, selection, sorting, favorites } = library
  const facets = useFacets(devices)
  const bulk = useDeviceBulkActions(filteredDevices)
  const [dialog, setDialog] = useState<LibraryDialog | null>(null)
  usePreload(LibraryDialogs)
  const { drag, endDrag, handlePointerDown } = useDeviceDrag(selection.selectedIdSet)
  const dragged = useMemo(() => {
    const ids = new Set(drag?.ids)
    return devices.filter(({ id }) => ids.has(id))
  }, [devices, drag])
  const { favoriteIds } = favorites
  const ownDevices = useMemo(() => devices.filter(({ isStock }) => !isStock), [devices])
  const counts = useMemo(
    () => ({
      all: devices.length,
      favorites: devices.filter(({ id }) => favoriteIds.has(id)).length,
      own: ownDevices.length,
    }),
    [devices, favoriteIds, ownDevices],
  )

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
  // The same functions each time: what stands around the list is not drawn again with it.
  const { category, subcategory } = view
  const create = useCallback(
    (name = '') =>
      setDialog({ type: 'edit', device: { ...newDevice(category, subcategory), name }, isNew: true }),
    [category, subcategory],
  )
  const openImport = useCallback(() => setDialog({ type: 'import' }), [])
  const { clearSelection } = selection
  const { setIsSelecting } = library
  const setSelecting = useCallback(
    (isSelecting: boolean) => {
      if (!isSelecting) clearSelection()
      setIsSelecting(isSelecting)
    },
    [clearSelection, setIsSelecting],
  )

  return (
    <ListPage
      isSelecting={library.isSelecting || selection.selectedIds.length > 0}
      className={library.ownsDevices ? 'owns-devices' : undefined}
      onRowsPointerDown={handlePointerDown}
      head={
        <>
          <SeoHead title={t('library.title', 'Device Library')} />
          <LibraryHead
            deviceCount={devices.length}
            ownDevices={ownDevices}
            isSelecting={library.isSelecting}
            onSelect={setSelecting}
            onImport={openImport}
            onCreate={create}
          />
        </>
      }
      facets={<CategoryFacets facets={facets} view={view} onChange={library.setView} counts={counts} />}
      tools={
        <>
          <LibrarySearch category={view.category && categoryLabel(t, view.subcategory || view.category)} />
          <SortMenu
            sortBy={sorting.sortBy}
            sortOrder={sorting.sortOrder}
            onToggle={sorting.handleSortToggle}
          />
        </>
      }
      panel={
        library.deviceId !== undefined && (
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
        )
      }
      above={
        <>
          {drag && (
            <Suspense fallback={null}>
              <ProjectDropArea
                drag={drag}
                devices={dragged}
                onEnd={(isDropped) => {
                  endDrag()
                  if (isDropped && drag.ids.some((id) => selection.selectedIdSet.has(id))) setSelecting(false)
                }}
                onOther={() => actions.addToProject(dragged)}
              />
            </Suspense>
          )}
          {selection.selectedIds.length > 0 && (
            <DeviceBulkBar
              devices={filteredDevices}
              selectedIds={selection.selectedIds}
              onClear={() => setSelecting(false)}
              onAddToProject={actions.addToProject}
              onCompare={(chosen) => setDialog({ type: 'compare', devices: chosen })}
            />
          )}
          {dialog && (
            <Suspense fallback={null}>
              <LibraryDialogs
                dialog={dialog}
                onShow={({ id }) => library.reveal(id)}
                onClose={() => setDialog(null)}
              />
            </Suspense>
          )}
        </>
      }
    >
      {filteredDevices.length > 0 ? (
        <LibraryListContext value={list}>
          <DeviceList
            ref={library.rowList}
            groups={library.groups}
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
    </ListPage>
  )
})
