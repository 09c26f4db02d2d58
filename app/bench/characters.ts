import { planCastFromScript } from '../src/data/preproduction/cast'
import { type Figure, median } from './support/serve'

const names = ['MARLENE', 'IVO', 'DR. VOSS', 'EBBA', 'TILDA ARENS', 'THE BOY', 'KAPITÄN', 'NORA']

/** A scene of two pages: what happens, and who says what. */
const scene = (index: number) => ({
  id: `scene-${index}`,
  scene_number: String(index + 1),
  characters: [],
  cast_ids: [],
  body_text: Array.from({ length: 24 }, (_, turn) => {
    const speaker = names[(index + turn) % names.length]
    return `Ebba looks at the sea, then at Ivo. The ship is late.\n\n${speaker}\nWe have waited for ${turn} days, and nobody has come.`
  }).join('\n\n'),
})

/** How long a project looks for everybody who speaks or acts in a whole film. */
export async function run(): Promise<Figure[]> {
  const scenes = Array.from({ length: 100 }, (_, index) => scene(index))
  const known = [{ id: 'ebba', name: 'Ebba' }]
  const times = Array.from({ length: 15 }, () => {
    const start = performance.now()
    const { missing } = planCastFromScript(scenes, known)
    if (missing.length !== names.length - 1) throw new Error(`found ${missing.length} names`)
    return performance.now() - start
  })
  return [{ name: 'the names of 100 scenes', value: median(times), unit: 'ms', target: 200 }]
}
