import { type ReactNode, useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import { CameraPackageTabButton, type CameraTabButtonProps } from './CameraPackageTabButton'
import type { ProjectCamera } from './projectCameras'
import './CameraTabs.css'

interface CameraTabsProps {
  cameras: readonly ProjectCamera[]
  activeId: string | undefined
  onSelect: (id: string) => void
  /** A tab before the cameras, for what concerns all of them. */
  first?: { id: string; name: string }
  /** Tabs can be dragged only where this is given. */
  onReorder?: (from: number, to: number) => void
  /** Right of the tabs: what adds one, and other views. */
  children?: ReactNode
}

/** The cameras of a project as tabs, each in the colour of its tape. */
export function CameraTabs({ cameras, activeId, onSelect, first, onReorder, children }: CameraTabsProps) {
  const { t } = useTranslation()
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: [...(first ? [first.id] : []), ...cameras.map(({ id }) => id)],
    activeId: activeId ?? '',
    onSelect,
  })
  const tabOf = (camera: ProjectCamera, drag?: Pick<CameraTabButtonProps, 'handleRef' | 'isDragging'>) => (
    <CameraPackageTabButton
      key={camera.id}
      camera={camera}
      isActive={camera.id === activeId}
      tabIndex={getTabIndex(camera.id)}
      onSelect={() => onSelect(camera.id)}
      {...drag}
    />
  )
  // A tab chosen elsewhere, or just added, may stand outside of what is seen.
  useEffect(() => {
    const tab = activeId && tablistRef.current?.querySelector(`[data-tab-id="${CSS.escape(activeId)}"]`)
    if (tab) tab.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [activeId, tablistRef])
  return (
    <div className="camera-tabs">
      <SortableList
        items={cameras}
        withoutKeys
        onReorder={(next) => {
          const to = next.findIndex((camera, index) => camera !== cameras[index])
          const moved = next[to] === cameras[to + 1] ? cameras[to] : next[to]
          if (moved) onReorder?.(cameras.indexOf(moved), next.indexOf(moved))
        }}
      >
        <div
          ref={tablistRef}
          role="tablist"
          aria-label={t('cameraPackage.tabs', 'Cameras')}
          className="tabs"
          onKeyDown={onKeyDown}
        >
          {first && (
            <button
              type="button"
              role="tab"
              id={`camera-tab-${first.id}`}
              data-tab-id={first.id}
              aria-selected={first.id === activeId}
              aria-controls={first.id === activeId ? 'camera-panel' : undefined}
              tabIndex={getTabIndex(first.id)}
              className="camera-tab of-all"
              onClick={() => onSelect(first.id)}
            >
              {first.name}
            </button>
          )}
          {cameras.map((camera) =>
            onReorder ? (
              <SortableItem key={camera.id} id={camera.id}>
                {({ listeners, isDragging }) => tabOf(camera, { handleRef: listeners.ref, isDragging })}
              </SortableItem>
            ) : (
              tabOf(camera)
            ),
          )}
        </div>
      </SortableList>
      {children}
    </div>
  )
}
