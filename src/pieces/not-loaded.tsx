import { PlaceholderPage } from './placeholder-page'

interface NotLoadedProps {
  title: string
  /** Why the content didn't load, in words for the shopper. */
  reason: string
  onRetry(): void
}

/** An error message with a “Try again” button, in place of content that didn't load. */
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
