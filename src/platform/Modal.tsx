import {type ComponentProps, useEffect, useLayoutEffect, useRef} from 'react';
import {Modal as WebModal} from 'react-native-web';
import {BackHandler} from './BackHandler';
import {layAbove} from './focus/layAbove';
import {focusHeading} from './focus/pageFocus';

/**
 * While a modal is open, the back step is a wish to close it, and what lies behind it is out of reach. Its heading takes
 * the focus, unless a field in it does.
 */
export function Modal({children, ...modal}: ComponentProps<typeof WebModal>) {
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
  return (
    <WebModal {...modal}>
      {visible && <Layer />}
      {children}
    </WebModal>
  );
}

/** Marks where the modal lies, for as long as it's open: it is still drawn while it fades. */
function Layer() {
  const mark = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const {parentElement: content} = mark.current!;
    const lift = layAbove(content!);
    focusHeading(content!);
    return lift;
  }, []);
  return <span ref={mark} hidden />;
}
