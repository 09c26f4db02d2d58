// `mostItems` = 12 has the value that the code gives it.
import { readText, sourceFiles } from '../files.mjs'

/**
 * "60 * 60 * 1_000" gives 3600000. One factor that is no plain number, or an empty one as in "5
 * *", makes the whole null.
 */
function productOf(text) {
  const factors = text
    .replaceAll('_', '')
    .split('*')
    .map((factor) => factor.trim())
  return factors.every((factor) => /^\d+(\.\d+)?$/.test(factor))
    ? factors.reduce((product, factor) => product * Number(factor), 1)
    : null
}

function valuesOf(name) {
  // Takes "name = 12", "name: 12" and "name: number = 12". The value ends at the first character
  // that can't belong to a product of numbers.
  const declared = new RegExp(`\\b(?:const\\s+)?${name}\\b(?::\\s*\\w+)?\\s*[=:]\\s*([\\d_.* ]+)`, 'g')
  return sourceFiles
    .filter((file) => /\.(tsx?|mjs)$/.test(file) && readText(file).includes(name))
    .flatMap((file) => [...readText(file).matchAll(declared)].map(([, text]) => productOf(text)))
    .filter((value) => value !== null)
}

export default function* numbers(documents) {
  for (const { path, lines } of documents) {
    for (const { is, isMade, text, number: line } of lines) {
      if (is !== 'text' || isMade) continue
      for (const [, name, said] of text.matchAll(/`([\w$]+)` = ([\d.,]*\d)/g)) {
        const values = valuesOf(name)
        // A name may have several values in the code, and any of them will do. Commas go first, so
        // "1,000" is compared as 1000.
        if (!values.length) yield { path, line, text: `no code gives ${name} a number` }
        else if (!values.includes(Number(said.replaceAll(',', ''))))
          yield { path, line, text: `${name} is ${values.join(' or ')}, not ${said}` }
      }
    }
  }
}
