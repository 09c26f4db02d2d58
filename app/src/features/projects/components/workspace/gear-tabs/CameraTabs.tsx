/*
 * Shows cameras as a row of tabs that can be chosen by pointer or keyboard and, if the caller
 * allows it, dragged into another order. The active tab and the order belong to the caller: this
 * only reports a choice by id and a move by two positions. Key presses on the tab list go to the
 * tablist navigation, and sorting is told to do without keys.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { useTablistKeyboardNav } from '@/shared/hooks/ui/useTablistKeyboardNav'
import { CameraPackageTabButton } from './CameraPackageTabButton'
import type { ProjectCamera } from './projectCameras'
import './gearTabs.css'

interface CameraTabsProps {
  cameras: readonly ProjectCamera[]
  activeId: string | undefined
  onSelect: (id: string) => void
  /** Without it the tabs keep their order. */
  onReorder?: (from: number, to: number) => void
  /** Right of the tabs: what adds one, and other views. */
  children?: ReactNode
}

/** The cameras of a project as tabs, each in the colour of its tape. */
export function CameraTabs({ cameras, activeId, onSelect, onReorder, children }: CameraTabsProps) {
  const { t } = useTranslation()
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({
    tabIds: cameras.map(({ id }) => id),
    activeId: activeId ?? '',
    onSelect,
  })
  return (
    <div className="camera-tabs">
      <SortableList
        items={cameras}
        withoutKeys
        onReorder={(next) => {
          // The sorted list arrives whole, so the move is worked out from the first place that
          // differs.
          const to = next.findIndex((camera, index) => camera !== cameras[index])
          // If the next camera has slid into that place, the one that stood there moved away;
          // otherwise the one now there moved in. A, B, C to B, C, A gives A from 0 to 2, and to
          // C, A, B gives C from 2 to 0.
          const moved = next[to] === cameras[to + 1] ? cameras[to] : next[to]
          // An unchanged order finds no place (-1), so moved is undefined and nothing is reported.
          // The positions are found by identity, so the list must hold the same camera objects.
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
          {cameras.map((camera) => (
            <SortableItem key={camera.id} id={camera.id} disabled={!onReorder}>
              {({ listeners, isDragging }) => (
                <CameraPackageTabButton
                  camera={camera}
                  isActive={camera.id === activeId}
                  tabIndex={getTabIndex(camera.id)}
                  onSelect={() => onSelect(camera.id)}
                  handleRef={onReorder && listeners.ref}
                  isDragging={isDragging}
                />
              )}
            </SortableItem>
          ))}
        </div>
      </SortableList>
      {children}
    </div>
  )
}
