import { Suspense, useRef } from 'react'
import type { LandingSection } from '@/shared/contexts/registries'
import { useIsNear } from '@/shared/hooks/ui/useIsNear'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const modules = import.meta.glob<{ landingSections: LandingSection[] }>('../*/landingSections.ts', {
  eager: true,
})
const sections = Object.values(modules)
  .flatMap(({ landingSections }) => landingSections)
  .map(({ name, load }) => lazyWithRetry(load, { componentName: name }))

/** What Help has for newcomers. It loads when somebody reads that far, and shows nothing until then. */
export function LandingKnowledgeBase() {
  const place = useRef<HTMLDivElement>(null)
  const isNear = useIsNear(place)
  return (
    <div ref={place}>
      {isNear &&
        sections.map((Section) => (
          <Suspense key={Section.displayName} fallback={null}>
            <div className="landing-band is-muted">
              <Section />
            </div>
          </Suspense>
        ))}
    </div>
  )
}
