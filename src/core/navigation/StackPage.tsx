import {useNavigation} from '@react-navigation/native';
import {type ComponentProps, useLayoutEffect, useRef} from 'react';
import type {ScrollView} from 'react-native';
import {Screen, TopBar, WhiteFooter} from '../../ui';

export interface StackPageProps
  extends Pick<ComponentProps<typeof Screen>, 'children' | 'refreshControl' | 'testID' | 'footer' | 'page'> {
  title: string;
  subtitle?: string;
  /** By default goes back one page. */
  onBack?: () => void;
}

/**
 * A page above another: its title with a back button, its content, and its main buttons on a white bar. When `page`
 * changes, the content scrolls to its top.
 */
export function StackPage({title, subtitle, onBack, footer, ...screen}: StackPageProps) {
  const navigation = useNavigation();
  const content = useRef<ScrollView>(null);
  const {page} = screen;
  useLayoutEffect(() => content.current?.scrollTo({y: 0, animated: false}), [page]);
  return (
    <Screen
      {...screen}
      scrollRef={content}
      header={
        <TopBar variant="stack" title={title} subtitle={subtitle} onBack={onBack ?? navigation.goBack} />
      }
      footer={footer && <WhiteFooter>{footer}</WhiteFooter>}
    />
  );
}
