/*
 * Separates the container from the modal's own props and returns the handle with which the caller
 * unmounts the summary.
 */
import { mountRoot } from '../mount';
import type { MountOptions, Unmountable } from '../mount-types';
import { PerformanceRanksModal, type PerformanceRanksModalProps } from './performance-ranks-modal';

export const renderPerformanceRanksModal = ({
  container,
  ...props
}: MountOptions<PerformanceRanksModalProps>): Unmountable =>
  mountRoot(container, <PerformanceRanksModal {...props} />);
