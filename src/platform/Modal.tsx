import {type ComponentProps, useEffect, useRef} from 'react';
import {Modal as WebModal} from 'react-native-web';
import {BackHandler} from './BackHandler';

/** While a modal is open, the back step is a wish to close it. */
export function Modal(modal: ComponentProps<typeof WebModal>) {
  const {visible = true, onRequestClose} = modal;
  const close = useRef(onRequestClose);
  useEffect(() => {
    close.current = onRequestClose;
  });
  useEffect(() => {
    if (!visible) return;
    const back = BackHandler.addEventListener('hardwareBackPress', () => {
      close.current?.(null as never);
      return true;
    });
    return () => back.remove();
  }, [visible]);
  return <WebModal {...modal} />;
}
