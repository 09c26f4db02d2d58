/**
 * Counts the shots of one project by day and scene in a single pass over a map of maps, then sorts
 * the days and joins in the scene headings.
 */
export interface ShotRow {
  project_id: string
  shoot_day?: number | string | null
  scene_number?: string | number | null
}

export interface SceneRow {
  project_id: string
  scene_number?: string | number | null
  heading?: string | null
}

export interface DaySummary {
  day: number
  totalShots: number
  /** The day's scenes, in the order in which its shots first name them. */
  scenes: { sceneNumber: string; heading: string; shotCount: number }[]
}

const numberOf = ({ scene_number }: ShotRow | SceneRow) => String(scene_number ?? '')

/** How many shots each shooting day holds, scene by scene. */
export function summarizeShotsByDay(
  shots: readonly ShotRow[],
  scenes: readonly SceneRow[],
  projectId: string,
): DaySummary[] {
  // Of two rows with the same scene number, the later heading wins. Rows without a number are left
  // out, so shots without a scene get an empty heading.
  const headings = new Map(
    scenes
      .filter((scene) => scene.project_id === projectId && numberOf(scene))
      .map((scene) => [numberOf(scene), scene.heading ?? '']),
  )
  const days = new Map<number, Map<string, number>>()
  for (const shot of shots) {
    // Null, undefined and '' all become NaN and are skipped, while '02' and 2 both give 2.
    const day = Number.parseInt(String(shot.shoot_day), 10)
    if (shot.project_id !== projectId || Number.isNaN(day)) continue
    const counts = days.get(day) ?? new Map<string, number>()
    days.set(day, counts.set(numberOf(shot), (counts.get(numberOf(shot)) ?? 0) + 1))
  }
  // Sorted as numbers, since the map keeps the order of the shots and text would put 10 before 2.
  return [...days]
    .sort(([one], [other]) => one - other)
    .map(([day, counts]) => ({
      day,
      totalShots: [...counts.values()].reduce((sum, count) => sum + count, 0),
      scenes: [...counts].map(([sceneNumber, shotCount]) => ({
        sceneNumber,
        heading: headings.get(sceneNumber) ?? '',
        shotCount,
      })),
    }))
}
