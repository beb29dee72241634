import { Loaded } from '../../../pieces/loaded'
import { Skeleton } from '../../../pieces/skeleton'
import { Markup } from '../../../view/markup'

interface LegalDocumentProps {
  /** Answers the page of a store's lawyers. */
  load(): Promise<string>
}

/** What a store's lawyers wrote: any mark-up, made readable. To be keyed by the store. */
export function LegalDocument({ load }: LegalDocumentProps) {
  const lines = <Skeleton lines={['60%', '100%', '85%']} />
  return (
    <Loaded
      load={load}
      failureTitle="The document didn’t load"
      placeholder={<div class="legal-docs">{lines}</div>}
    >
      {text => (
        <div class="legal-docs">
          <Markup text={text} />
        </div>
      )}
    </Loaded>
  )
}
