import { Fold } from '@/shared/components/Fold'
import { useReady } from '@/shared/components/projects/ReadyMark'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { Project } from '@/types'

/** What makes a project ready, on phones: they have no project head, and no pointer that asks it. */
export function ReadyCard({ project }: { project: Project }) {
  const isPhone = useMediaQuery('(max-width: 767px)')
  const ready = useReady(project)
  if (!isPhone || !ready) return null
  return (
    <section className="ui-card">
      <Fold title={ready.text}>
        <ul>
          {ready.counted.map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      </Fold>
    </section>
  )
}
