import { mountScreen } from '../mount';
import type { Mount } from '../mount-types';
import { EventsPopup, type EventsPopupProps } from './events-popup';

/** Only the development index opens it. */
export const renderEventsPopup: Mount<EventsPopupProps> = ({ container, ...props }) =>
  mountScreen(container, <EventsPopup {...props} />);
