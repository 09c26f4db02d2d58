// Addresses in `code`, such as `/contacts`, are pages of the application or something that the server answers.
import { codeIn } from '../documents.mjs'
import { isSaid } from '../names.mjs'
import { isPage } from '../pages.mjs'

export default function* addresses(documents) {
  for (const document of documents)
    for (const { code, line } of codeIn(document)) {
      const [, address] = /^(?:(?:GET|POST|PUT|PATCH|DELETE) )?(\/[\w\-/.:*?=&<>{}@$#]*)$/.exec(code) ?? []
      if (!address || isPage(address)) continue
      const [fixed] = address.slice(1).split(/[?#<{*]|\/$|:(?=\w)/)
      const [service, , name] = fixed.split('/')
      const isFunction = service === 'functions' && isSaid(`functions/v1`) && isSaid(name ?? '')
      if (fixed && !isSaid(fixed) && !isFunction)
        yield { path: document.path, line, text: `nothing answers at ${address}` }
    }
}
