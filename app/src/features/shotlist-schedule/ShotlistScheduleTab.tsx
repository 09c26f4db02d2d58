import { Suspense, useEffect, useState } from 'react'
import { repairSceneOrder, repairShotOrder, useScenes, useShots } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { type LazyPart, lazyPart } from '@/shared/components/lazyPart'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import { TourHint } from '@/shared/components/TourHint'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { PaperExport } from './papers/PaperExport'
import { FirstUseHint } from './shell/FirstUseHint'
import { FullscreenButton } from './shell/FullscreenButton'
import { ScenePicker } from './shell/ScenePicker'
import { SceneSidebar } from './shell/SceneSidebar'
import { SceneNumberScope } from './shell/SceneTag'
import { SubTabBar } from './shell/SubTabBar'
import { useLastView, useView } from './shell/useView'
import { ViewToolsContext } from './shell/ViewTools'
import { type SubTab, type SubTabProps, subTabs } from './subTabs'
import './ShotlistScheduleTab.css'

const views = new Map<SubTab['id'], LazyPart<SubTabProps>>(
  subTabs.map((tab) => [tab.id, lazyPart(tab.id, tab)]),
)
const preload = (id: SubTab['id']) =>
  void views
    .get(id)
    ?.preload()
    .catch(() => {}) // The view itself tells when its code can't be loaded.

/** Everything between the script and the first shooting day. */
export default function ShotlistScheduleTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  useLastView(projectId)
  const [tab, setView] = useView()
  const [tools, setTools] = useState<HTMLElement | null>(null)
  const isWide = useMediaQuery('(min-width: 1024px)')
  const View = tab && views.get(tab.id)
  if (!tab || !View) return null
  return (
    <section className="preproduction" data-view={tab.id}>
      <div className="line">
        <SubTabBar tabs={subTabs} view={tab.id} setView={setView} onIntent={preload} />
        <TourHint tour={tab.tour} />
        <div ref={setTools} className="view-tools" />
        <FullscreenButton />
      </div>
      {/* A board needs neither script nor scenes, and on a phone all the room there is. */}
      {tab.id !== 'moodboard' && <FirstUseHint projectId={projectId} />}
      <OrderKeeper projectId={projectId} />
      <PaperExport projectId={projectId} view={tab.id} />
      <SceneNumberScope projectId={projectId} isOfEpisode={!!tab.hasScenes}>
        <div className="scenes-and-view">
          {tab.hasScenes &&
            (isWide ? <SceneSidebar projectId={projectId} /> : <ScenePicker projectId={projectId} />)}
          <div className="view">
            <ViewToolsContext value={tools}>
              <SectionErrorBoundary key={tab.id} label={t(tab.titleKey, tab.title)} t={t}>
                <Suspense fallback={<PageSkeleton label={t('common.loading', 'Loading…')} />}>
                  <View projectId={projectId} />
                </Suspense>
              </SectionErrorBoundary>
            </ViewToolsContext>
          </div>
        </div>
      </SceneNumberScope>
    </section>
  )
}

/** Draws nothing: mends the order where imports or other devices have left it unclear. */
function OrderKeeper({ projectId }: { projectId: string }) {
  const scenes = useScenes(projectId)
  const shots = useShots(projectId)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new list is looked at
  useEffect(() => repairSceneOrder(projectId), [projectId, scenes])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new list is looked at
  useEffect(() => repairShotOrder(projectId), [projectId, shots])
  return null
}
