import { PlaceholderPage } from './placeholder-page'

interface NotLoadedProps {
  title: string
  /** Why, in words for the shopper. */
  reason: string
  onRetry(): void
}

/** In place of what should have come. */
export function NotLoaded({ title, reason, onRetry }: NotLoadedProps) {
  return (
    <PlaceholderPage
      role="alert"
      icon="fa-alert"
      title={title}
      subTitle={reason}
      buttonText="Try again"
      onButtonClick={onRetry}
    />
  )
}
