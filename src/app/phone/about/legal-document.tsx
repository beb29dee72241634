import { AsyncContent } from '../../../pieces/async-content'
import { Skeleton } from '../../../pieces/skeleton'
import { Markup } from '../../../view/markup'

interface LegalDocumentProps {
  /** Loads the document as HTML. */
  load(): Promise<string>
}

/** The store's terms or its privacy policy. Loads only once, so it needs the store's id as its `key`. */
export function LegalDocument({ load }: LegalDocumentProps) {
  const lines = <Skeleton lines={['60%', '100%', '85%']} />
  return (
    <AsyncContent
      load={load}
      failureTitle="The document didn’t load"
      placeholder={<div class="legal-docs">{lines}</div>}
    >
      {text => (
        <div class="legal-docs">
          <Markup text={text} />
        </div>
      )}
    </AsyncContent>
  )
}
