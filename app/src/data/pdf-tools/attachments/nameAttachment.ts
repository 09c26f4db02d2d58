/** "Report_page3_plan_1.txt": from which file and page it comes, and no name twice. */
export function nameAttachment(
  { name, page }: { name: string; page: number },
  source: string,
  taken: { has: (name: string) => boolean },
): string {
  const prefix = page ? `${source}_page${page}_` : `${source}_`
  const point = name.lastIndexOf('.')
  const [stem, ending] = point < 0 ? [name, ''] : [name.slice(0, point), name.slice(point)]
  let candidate = name
  for (let count = 1; taken.has(prefix + candidate); count++) candidate = `${stem}_${count}${ending}`
  return prefix + candidate
}
