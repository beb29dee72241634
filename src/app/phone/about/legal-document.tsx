import { Loaded } from '../../../pieces/loaded'
import { Skeleton } from '../../../pieces/skeleton'
import { Markup } from '../../../view/markup'

interface LegalDocumentProps {
  /** What the header says already. */
  title: string
  /** Answers the page of a store's lawyers. */
  load(): Promise<string>
}

/** What a store's lawyers wrote: any mark-up, made readable. To be keyed by the store. */
export function LegalDocument({ title, load }: LegalDocumentProps) {
  const lines = <Skeleton lines={['60%', '100%', '85%']} />
  return (
    <Loaded
      load={load}
      failed="The document didn’t load"
      waiting={<div class="legal-docs">{lines}</div>}
    >
      {text => (
        <div class="legal-docs">
          <Markup text={withoutTitle(text, title)} />
        </div>
      )}
    </Loaded>
  )
}

function withoutTitle(text: string, title: string) {
  return text.replace(/<h1\b[^>]*>([^<]*)<\/h1>/i, (heading, words) =>
    words.trim().toLowerCase() === title.toLowerCase() ? '' : heading,
  )
}
