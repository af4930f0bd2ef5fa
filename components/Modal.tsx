// eslint-disable-next-line no-restricted-imports
import { Modal as NativeModal, type ModalProps } from 'react-native';

import { ToastOverSheet } from '@/components/ToastProvider';

/** A phone shows it in a window of its own, above everything else: a toast that comes meanwhile is drawn there. */
export function Modal({ visible = true, children, ...rest }: ModalProps) {
  return (
    <NativeModal {...rest} visible={visible}>
      {children}
      {visible ? <ToastOverSheet /> : null}
    </NativeModal>
  );
}
