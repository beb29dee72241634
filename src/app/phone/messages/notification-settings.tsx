/*
 * Draws a switch for each channel that a `PromotionSettings` object offers, and hands each flip to
 * that object, which holds the choices and saves them. Loading starts before the first drawing.
 * Until it succeeds, captions with placeholders stand in for the switches; if it fails, a notice
 * with the reason and a retry replaces the section.
 */
import { Component } from 'preact'
import { failureText } from '../../../client/failure-text'
import { Switch } from '../../../pieces/checkbox'
import { NotLoaded } from '../../../pieces/not-loaded'
import { type PromotionalChannel, PromotionSettings } from './promotion-settings'

interface NotificationSettingsProps {
  merchantId: string
  isSignedIn: boolean
}

const CAPTIONS: Record<PromotionalChannel, string> = {
  push_notification: 'Enable push notifications',
  sms: 'Enable SMS messages',
  email: 'Enable email messages',
}

/**
 * Switches for the ways by which a store may reach the shopper. Loads only once, so it needs a `key` that
 * changes with the store and the shopper.
 */
export class NotificationSettings extends Component<NotificationSettingsProps> {
  /**
   * Preact's constructor has already set `this.props` when this field is initialised.
   */
  private readonly channels = new PromotionSettings(this.props.merchantId, this.props.isSignedIn)
  private isLoaded = false
  private failure?: string

  override componentWillMount() {
    void this.load()
  }

  /**
   * An arrow function, because `onRetry` calls it detached from the instance. Clearing the old
   * failure first takes a retry back to the placeholders.
   */
  private readonly load = async () => {
    this.failure = undefined
    try {
      await this.channels.load()
      this.isLoaded = true
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  render() {
    const { channels, isLoaded, failure } = this
    // Compared with `undefined`, so that even an empty reason counts as a failure.
    if (failure !== undefined)
      return <NotLoaded title="Your settings didn’t load" reason={failure} onRetry={this.load} />
    return (
      <section class="pm-stack notification-settings" aria-busy={!isLoaded}>
        <h2 class="pm-primary-color">Notifications</h2>
        <div class="pm-card">
          {channels.offered.map(channel =>
            isLoaded ? (
              <Switch
                key={channel}
                checked={channels.isOn(channel)}
                onCheck={isOn => channels.change(channel, isOn)}
              >
                {CAPTIONS[channel]}
              </Switch>
            ) : (
              <p class="pm-item">
                {CAPTIONS[channel]} <span class="pm-item-end pm-skeleton" />
              </p>
            ),
          )}
        </div>
      </section>
    )
  }
}
